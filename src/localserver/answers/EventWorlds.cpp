// The worlds that special events lead to: the leprechaun's cave, the summer island, and the hills whose people need a
// hero. The quest giver stands next to the entrance; terraces and ledges give events room for what players hunt.
#include "localserver/Furniture.h"
#include "localserver/Modules.h"
#include "localserver/answers/Characters.h"
#include "localserver/answers/Vendors.h"
#include "model/config/NpcTypes.h"

using enum BlockType;

namespace {
struct Landscape {
    BlockType ground, ledge;
    BlockType behind;       // in the ground, and in the air of a cave
    BlockType standing[6];  // decorations, every few steps
    LayerBackgroundType backdrop;
    bool isCave = false, isIsland = false;
    const char* quest;
    QuestNPCVisualType giver;
};

// The ground's height above the entrance. Nobody has to jump higher than two tiles.
int HeightAt(int away) {
    constexpr int level = 9, width = 4, heights[] = {1, 2, 3, 2, 1, 0, 1, 2};
    return away < level ? 0 : heights[(away - level) / width % int(std::size(heights))];
}

void PutUpLedges(World& world, Vector2i start, const Landscape& look) {
    constexpr int width = 4, steps = 3, first = 12, apart = 18;
    for (const int side : {-1, 1})
        for (int away = first; away + width * steps < world.worldSizeX / 2 - 2; away += apart)
            for (int i = 0; i < width * steps; i++) {
                const int height = HeightAt(away) + 2 + 2 * (i / width);
                world.SetBlock(look.ledge, start + Vector2i{side * (away + i), height});
            }
}

void Shape(World& world, Vector2i start, const Landscape& look) {
    constexpr int roof = 13, shore = 9, depth = 4;
    for (Vector2i p; p.x < world.worldSizeX; p.x++) {
        const int fromEdge = std::min(p.x, world.worldSizeX - 1 - p.x);
        const bool isSea = look.isIsland && fromEdge < shore;
        const int surface =
            start.y - 1 + (isSea ? std::max(-depth, fromEdge - shore) : HeightAt(std::abs(p.x - start.x)));
        for (p.y = world.bedrockRows; p.y < world.worldSizeY; p.y++) {
            if (p == start) continue;
            const bool isSolid = p.y <= surface || (look.isCave && p.y > start.y + roof);
            for (const LayerType layer : {LayerType::Water, LayerType::Block}) world.SetBlock(None, p, layer);
            if (isSolid) world.SetBlock(look.ground, p);
            if (isSea && !isSolid && p.y < start.y) world.SetBlock(Water, p, LayerType::Water);
            world.SetBlock(isSolid || look.isCave ? look.behind : None, p, LayerType::Background);
        }
        const Vector2i above{p.x, surface + 1};
        if (std::abs(p.x - start.x) > 9 && p.x % 4 == 1 && !isSea)
            world.SetBlock(look.standing[p.x / 4 % std::size(look.standing)], above);
    }
}

void Build(World& world, Vector2i start, const Landscape& look) {
    Shape(world, start, look);
    PutUpLedges(world, start, look);
    PutUpQuestGiver(world, start + Vector2i{4, 0}, look.quest, look.giver);
    world.worldBackground = look.backdrop;
    LockForAll(world, {start.x, world.bedrockRows + 1});  // deep in the ground
}

void BuildCave(World& world, Vector2i start) {
    Build(world, start,
          {.ground = SoilBlock,
           .ledge = WoodenPlatform,
           .behind = CaveWall,
           .standing = {MushroomGreen, LuckyCloverLeaf, Lantern, MushroomGreen, GardenGnome, LuckyCloverLeaf},
           .backdrop = LayerBackgroundType::NightBackground,
           .isCave = true,
           .quest = "Leprechaun1",
           .giver = QuestNPCVisualType::Leprechaun});
}
void BuildIsland(World& world, Vector2i start) {
    Build(world, start,
          {.ground = Sand,
           .ledge = WoodenPlatform,
           .behind = SandyCaveWall,
           .standing = {PalmTree, SunUmbrellaCommon, TikiTorch, PalmTree, SandCastleCommon, TikiTorch},
           .backdrop = LayerBackgroundType::BlueSkyBackground,
           .isIsland = true,
           .quest = "Summer",
           .giver = QuestNPCVisualType::Summer});
}
// Heroes can buy what they need for their clothes, and take a portal down to those who threaten the hills.
void BuildHills(World& world, Vector2i start) {
    Build(world, start,
          {.ground = SoilBlock,
           .ledge = WoodenPlatform,
           .behind = CaveWall,
           .standing = {Bush1, YardLamp, Bush2, StreetBench, TreeStump, Bush3},
           .backdrop = LayerBackgroundType::ForestBackground,
           .quest = "SuperHero",
           .giver = QuestNPCVisualType::SuperHero});
    PutUpVendor(world, start + Vector2i{-4, 0}, VendorNPCVisualLookType::SuperHeroVendor);
    world.SetBlock(BluePortal, start + Vector2i{7, 0});
}

const Furniture cave{WorldType::LeprechaunCave, "cave", 0, BuildCave},
    island{WorldType::SummerQuest, "island", 0, BuildIsland}, hills{WorldType::SuperHero, "hills", 0, BuildHills};

void PutUpAltar(World& world, Vector2i start) { world.SetBlock(SuperHeroAltar, start + Vector2i{-7, 0}); }
const Furniture altar{WorldType::SuperHero, "the heroes' altar", 0, PutUpAltar};
}  // namespace
