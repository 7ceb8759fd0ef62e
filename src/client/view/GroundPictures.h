// Pictures of natural ground next to free air and next to softer ground, made when first needed.
#pragma once
#include <array>
#include <cstdint>

#include "engine/draw/Sprite.h"

namespace GroundPictures {
// Names of blocks and walls; each flows over those before it.
inline constexpr const char* fromHardToSoft[] = {
    "Bedrock", "MiningBedrock1", "MiningBedrock2", "MiningBedrock3", "Obsidian", "Marble", "Granite", "MiningRockHard1",
    "MiningRockHard2", "MiningRockHard3", "MoonRock", "MartianRock", "AlienRockBlock", "AlienCrackedBlock",
    "AlienStonesBlock", "MiningRockMedium1", "SandStone", "MiningRockSoft1", "Ice", "NetherGreystone", "NetherRedstone",
    // walls
    "MiningBackground1", "MiningBackground2", "MiningBackground3", "MiningBackground4", "MiningBackground5",
    "MiningBackground6", "MiningBackground7", "MiningBackground8", "NetherCaveBackground", "UnholyBackground",
    "AlienPurpleBackground", "MartianBackground", "MoonBackground", "IceBackground", "CaveWall", "SandyCaveWall",
    // soil
    "AlienCraterBlock", "AlienSoilBlock", "MartianSoil", "LunarSoil", "UnholyGround", "MiningSoil1", "MiningSoil2",
    "MiningSoil3", "MiningSoil4", "MiningSoil5", "SoilBlockDark", "SoilBlockGrey", "SoilFadeBlockDark",
    "SoilFadeBlockMedium", "SoilBlock", "SoilFrosted", "Sand", "SnowBlock"};
// Ground that looks like another kind, but with something in it that stays bright: "ground/GemSoil" is drawn over
// common soil.
inline constexpr std::pair<const char*, const char*> withJewels[] = {{"GemSoil", "SoilBlock"},
                                                                     {"IllusorySoilBlock", "SoilBlock"},
                                                                     {"AlienCryptoniteBlock", "AlienSoilBlock"},
                                                                     {"NetherRedstoneGlow", "NetherRedstone"},
                                                                     {"MiningGemStoneDiamond", "MiningRockMedium1"},
                                                                     {"MiningGemStoneEmerald", "MiningRockMedium1"},
                                                                     {"MiningGemStoneMoonStone", "MiningRockMedium1"},
                                                                     {"MiningGemStoneOpal", "MiningRockMedium1"},
                                                                     {"MiningGemStoneRuby", "MiningRockMedium1"},
                                                                     {"MiningGemStoneSapphire", "MiningRockMedium1"},
                                                                     {"MiningGemStoneSunStone", "MiningRockMedium1"},
                                                                     {"MiningGemStoneTopaz", "MiningRockMedium1"},
                                                                     {"MiningGemStoneZircon", "MiningRockMedium1"}};
// Ground that glows: its surroundings hang over its edges, and are lit by it.
inline constexpr const char* bright[] = {"Lava", "EndLava", "NetherLavastone", "MiningLava1"};

// Plants and loose things, which don't keep ground from sliding under them.
inline constexpr std::string_view growths =
    "Grass GrassTall GrassExtraTall GrassFrosted JungleGrass Bush1 Bush2 Bush3 BushSnowy1 BushSnowy2 "
    "BushSnowy3 Rocks1 Rocks2 RocksSnowy1 RocksSnowy2 TreeStump TreeStumpSnowy HangingLeaves "
    "HangingLeavesSilver Icicles Bat AlienFlowers AlienPoisonPlant AlienTentacleTrap AlienMushroom "
    "AlienLightPlant NetherMushrooms NetherGrass NetherGlowPlant NetherFirefly MiningMushrooms1 "
    "MiningMushrooms2 MiningMushrooms3 MiningRocks1 MiningRocks2 MiningStackedRocks1 MiningStackedRocks2 "
    "MiningStalactitesTop MiningStalactitesBottom";

Color DuskOf(int kind);                  // the colour of that ground far from free air: blue for snow, umber for soil
Color TintOf(int kind, float darkness);  // tints something to match this ground at this darkness

struct Surroundings {
    std::uint8_t air = 0;                  // a bit each: above, right, below, left; upper right, and so on clockwise
    std::uint8_t heaps = 0;                // HeapBits: where an edge towards free air rises to the wall next to it
    std::array<std::uint8_t, 8> softer{};  // kinds of ground, counted from 1, in the same order
    std::uint8_t place = 0;                // PlaceOf its tile
    std::uint8_t shape = 0;                // of its seams, from 0 to 3, so that lumps in other ground differ
    auto operator<=>(const Surroundings&) const = default;
};
// The bit for the left or upper end of a side, or for the other end.
constexpr std::uint8_t HeapBit(int side, bool isSecondEnd) { return std::uint8_t(1 << (2 * side + isSecondEnd)); }

// A ground's texture repeats every second tile, and so do its edges.
constexpr std::uint8_t PlaceOf(int x, int y) { return std::uint8_t(x % 2 + 2 * (y % 2)); }

// The block's picture when surrounded by its own kind.
const Sprite* Plain(const Sprite& block, int kind, std::uint8_t place);
const Sprite* Find(const Sprite& block, int kind, const Surroundings& around);
const Sprite* Fringe(const Surroundings& around);  // only what flows in from the sides; null when nothing does

// The corners of a free tile: ground that has slid down its walls, and a rounded roof.
struct Corners {
    struct Edge {
        const Sprite* block = nullptr;
        int kind = 0;
        std::uint8_t place = 0;
        bool left = false, right = false;
        auto operator<=>(const Edge&) const = default;
    };
    Edge floor, roof;
    auto operator<=>(const Corners&) const = default;
};
const Sprite* Find(const Corners& corners);  // null when there is nothing in them
}  // namespace GroundPictures
