// Worlds built from pieces, which may be mirrored.
#include "base/Random.h"
#include "localserver/Caves.h"
#include "localserver/Modules.h"
#include "model/config/csv/Tables.h"
#include "model/config/rules/WorldTypes.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
struct Modules : testing::Test {
    Modules() {
        ConfigData::InitConfigData();
        world.InitEmpty(WorldType::DeepNether);
    }
    World world;
};
}  // namespace

TEST_F(Modules, CanBeMirroredAndTurnedUpsideDown) {
    const Module piece{"#..",  //
                       "~~#"};
    const std::vector<TileLetter> letters{{'#', Granite}, {'~', None, CaveWall}};
    const auto drawn = [&](const ModulePlace& place) {
        for (Vector2i p; p.x < 3; p.x++)
            for (p.y = 0; p.y < 2; p.y++)
                for (const LayerType layer : {LayerType::Block, LayerType::Background}) world.SetBlock(None, p, layer);
        PutModule(world, piece, place, letters);
        std::string rows;
        for (const int y : {1, 0}) {
            for (int x = 0; x < 3; x++)
                rows += world.GetBlockType({x, y}) == Granite              ? '#'
                        : world.GetBlockBackgroundType({x, y}) == CaveWall ? '~'
                                                                           : '.';
            rows += ' ';
        }
        return rows;
    };
    EXPECT_EQ(drawn({}), "#.. ~~# ");
    EXPECT_EQ(drawn({.isMirrored = true}), "..# #~~ ");
    EXPECT_EQ(drawn({.isUpsideDown = true}), "~~# #.. ");
    EXPECT_EQ(drawn({.isMirrored = true, .isUpsideDown = true}), "#~~ ..# ");
}

// Items, characters and keys are given positions one after another, the first ones far apart.
TEST_F(Modules, EachPositionInACaveIsFreeAndUsedOnce) {
    const CaveLook look{.walls = {Granite},
                        .backgrounds = {CaveWall},
                        .decorations = {Mushroom},
                        .platform = WoodenPlatform,
                        .hot = Lava,
                        .trap = Spikes};
    Random::Seed(1);
    for (int i = 0; i < 5; i++) {
        world.InitEmpty(WorldType::NetherWorld);
        Caves caves(world, {8, 4}, {16, 16}, look);
        std::vector<Vector2i> taken;
        while (caves.HasPlaces() && taken.size() < 1000) {
            const Vector2i p = taken.size() < 5 ? caves.TakeFarthestFrom(taken) : caves.TakeAny();
            EXPECT_EQ(world.GetBlockType(p), None) << p.ToString();
            for (const Vector2i other : taken) {
                const Vector2i way = p - other;
                EXPECT_GE(std::abs(way.x) + std::abs(way.y), taken.size() < 5 ? 30 : 1) << p.ToString();
            }
            taken.push_back(p);
        }
    }
}
