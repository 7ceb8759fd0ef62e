// The hub's fishing place: a pond with planks to stand on, and behind it the fishmonger, the stations, and the board
// and podium of the cups.
#include "localserver/Furniture.h"
#include "localserver/answers/Characters.h"
#include "model/config/NpcTypes.h"

namespace {
using enum BlockType;

// Columns from the left: ground, water, or a plank to stand on.
constexpr std::string_view pond = "#~~=~~=~~#";

void DigPond(World& world, Vector2i left) {
    for (int x = 0; x < int(pond.size()); x++) {
        const Vector2i surface = left + Vector2i{x, -1}, depth = surface - Vector2i{0, 1};
        if (pond[std::size_t(x)] == '#') continue;
        world.SetBlock(None, surface);
        if (pond[std::size_t(x)] == '=') {
            world.SetBlock(WoodBlock, surface);
            continue;
        }
        world.SetBlock(Water, surface, LayerType::Water);
        if (depth.y < world.bedrockRows) continue;
        world.SetBlock(None, depth);
        world.SetBlock(Water, depth, LayerType::Water);
    }
}

// The shops, the mines and the contest are on the other side, and nobody should have to swim there. Players fish
// between the planks.
void LayPlanks(World& world, Vector2i entrance) {
    for (Vector2i p{0, entrance.y - 1}; p.x < world.worldSizeX; p.x++)
        if (world.GetBlockWaterType(p) == Water && world.GetBlockType(p) == None) world.SetBlock(WoodenPlatform, p);
}

void PutUpStations(World& world, Vector2i left) {
    PutUpInformant(world, left + Vector2i{1, 0}, InfoType::FishMonger, InfoNPCVisualType::FishMonger);
    PutUpInformant(world, left + Vector2i{3, 0}, InfoType::FishingGearSeller, InfoNPCVisualType::FishingGearSeller);
    world.SetBlock(FishingRodUpgradeStation, left + Vector2i{5, 0});
    world.SetBlock(FishingScoreBoard, left + Vector2i{7, 0});
    // The podium's picture is numbered row by row, from above.
    for (int i = 0; i < 9; i++)
        world.SetBlock(BlockType(int(FishTournamentBackground1) + i), left + Vector2i{9 + i % 3, 2 - i / 3},
                       LayerType::Background);
}

const Furniture ENTRY{WorldType::VantoraStation, "fishing pond", int(pond.size()), DigPond};
const Furniture ENTRY{WorldType::VantoraStation, "fishing stations", 12, PutUpStations};
const Furniture planks{WorldType::VantoraStation, "planks over the pond", 0, LayPlanks};
}  // namespace
