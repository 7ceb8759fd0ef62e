#include <gmock/gmock.h>

#include "base/Random.h"
#include "net/bson/SimpleBSON.h"
#include "world/model/World.h"
#include "world/model/WorldLoader.h"

using enum BlockType;

namespace {
BSONObject Counted(std::int32_t count) {
    BSONObject document;
    document.Set("Count", count);
    return document;
}

// A world of 2 x 2 tiles as a server writes it, with nothing that may be missing.
BSONObject SmallDocument() {
    BSONObject size, document;
    size.Set("WorldSizeX", 2);
    size.Set("WorldSizeY", 2);
    document.Set("World", "SMALL");
    document.Set("WorldLayoutType", Counted(0));
    document.Set("WorldBackgroundType", Counted(3));
    document.Set("WorldSizeSettingsType", size);
    document.Set("BlockLayer", ByteArray{1, 0, 2, 0, 3, 0, 0, 0});
    for (const char* layer : {"BackgroundLayer", "WaterLayer"}) document.Set(layer, ByteArray(8));
    for (const char* layer : {"BlockLayer", "BackgroundLayer", "WaterLayer"}) {
        document.Set(std::string(layer) + "Hits", std::vector<std::int32_t>{10, 20, 30, 40});
        document.Set(std::string(layer) + "HitBuffers", std::vector<std::int32_t>{1, 2, 3, 4});
    }
    for (const char* list : {"Collectables", "PlantedSeeds", "WorldItems"}) document.Set(list, BSONObject());
    return document;
}
}  // namespace

TEST(World, ReadsADocumentRowByRow) {
    World world;
    world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "small", BasicWorldBiome::Forest);
    WorldLoader(world, SmallDocument()).Finish();
    EXPECT_EQ(world.worldSizeX * world.worldSizeY, 4);
    EXPECT_EQ(world.GetBlockType({0, 0}), SoilBlock);
    EXPECT_EQ(world.GetBlockType({1, 0}), CaveWall);
    EXPECT_EQ(world.GetBlockType({0, 1}), Bedrock);
    EXPECT_EQ(world.GetTileState({0, 1}).hitsRequired, 30);
    EXPECT_EQ(world.GetTileState({1, 0}).hitBuffer, 2);
    EXPECT_EQ(world.worldBackground, LayerBackgroundType::DesertBackground);
    EXPECT_EQ(world.GetBlockType({2, 0}), None);
    EXPECT_EQ(world.GetBlockType({-1, 0}), None);
}

TEST(World, RefusesADocumentThatDoesNotFillItsSize) {
    const std::pair<std::int32_t, std::int32_t> sizes[] = {{3, 2}, {0, 4}, {-2, -2}, {65536, 65536}};
    for (const auto& [width, height] : sizes) {
        World world;
        world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "small", BasicWorldBiome::Forest);
        BSONObject document = SmallDocument(), size;
        size.Set("WorldSizeX", width);
        size.Set("WorldSizeY", height);
        document.Set("WorldSizeSettingsType", size);
        EXPECT_THROW(WorldLoader(world, document).Finish(), BSONError) << width << " x " << height;
        EXPECT_EQ(world.worldSizeX, 80);
    }
}

TEST(World, SurvivesItsDocument) {
    World made, read;
    made.InitWorld("GARDEN", WorldLayoutType::Basic, "garden", BasicWorldBiome::Forest);
    const auto document = SimpleBSON::Dump(made.GetEverythingAsBSON());
    read.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "garden", BasicWorldBiome::Forest);
    WorldLoader(read, SimpleBSON::Load(document.value())).Finish();
    EXPECT_EQ(SimpleBSON::Dump(read.GetEverythingAsBSON()), document);
    EXPECT_EQ(read.GetBlockCountInWorld(SoilBlock), made.GetBlockCountInWorld(SoilBlock));
    EXPECT_EQ(read.GetFirstMapPointOfBlockType(EntrancePortal), Vector2i(40, 30));
}

// The list of places follows every change, in the order of a scan.
TEST(World, KnowsWhereEachKindOfBlockStands) {
    World world;
    world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "a", BasicWorldBiome::Forest);
    for (const Vector2i p : {Vector2i(4, 0), Vector2i(3, 9), Vector2i(3, 2), Vector2i(7, 7)})
        world.SetBlock(Granite, p);
    world.SetBlock(Marble, {3, 2});
    world.SetBlock(None, {7, 7});
    EXPECT_THAT(world.GetMapPointsOfBlockType(Granite), testing::ElementsAre(Vector2i(3, 9), Vector2i(4, 0)));
    EXPECT_THAT(world.GetMapPointsOfBlockTypes({Granite, Marble}),
                testing::ElementsAre(Vector2i(3, 2), Vector2i(3, 9), Vector2i(4, 0)));
}
