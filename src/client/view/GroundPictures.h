// The pictures of natural ground beside free air and beside softer ground, made when first needed.
#pragma once
#include <array>
#include <cstdint>

#include "engine/draw/Sprite.h"

namespace GroundPictures {
// Names of blocks and walls; each flows over those before it.
inline constexpr const char* fromHardToSoft[] = {
    "Bedrock", "Obsidian", "Marble", "Granite", "MoonRock", "MartianRock", "AlienRockBlock", "AlienCrackedBlock",
    "AlienStonesBlock", "SandStone", "Ice", "Gravel",
    // walls
    "AlienPurpleBackground", "MartianBackground", "MoonBackground", "IceBackground", "CaveWall", "SandyCaveWall",
    // soil
    "AlienCraterBlock", "AlienSoilBlock", "MartianSoil", "LunarSoil", "SoilFadeBlockDark", "SoilFadeBlockMedium",
    "SoilBlock", "SoilFrosted", "Sand", "SnowBlock"};
// Another ground with something in it that stays bright: "ground/GemSoil" over the common soil.
inline constexpr std::pair<const char*, const char*> withJewels[] = {{"GemSoil", "SoilBlock"},
                                                                     {"AlienCryptoniteBlock", "AlienSoilBlock"}};
// Ground that glows: what surrounds it hangs over its edges, lit by it.
inline constexpr const char* bright[] = {"Lava", "EndLava", "NetherLava", "MiningLava"};

struct Surroundings {
    std::uint8_t air = 0;                  // a bit each: above, right, below, left; upper right, and so on clockwise
    std::array<std::uint8_t, 8> softer{};  // kinds of ground, counted from 1, in the same order
    std::uint8_t variant = 0;
    auto operator<=>(const Surroundings&) const = default;
};
const Sprite* Find(const Sprite& plain, int kind, const Surroundings& around);
const Sprite* Fringe(const Surroundings& around);  // only what flows in from the sides; null when nothing does
}  // namespace GroundPictures
