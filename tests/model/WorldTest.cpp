#include <gmock/gmock.h>

#include "base/Random.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/blocks/BlockTable.h"
#include "model/items/Signs.h"
#include "model/transport/Lzma.h"
#include "model/world/SilentWorldPresenter.h"
#include "model/world/World.h"
#include "model/world/WorldLoader.h"

using enum BlockType;

namespace {
BSONObject Counted(std::int32_t count) {
    BSONObject document;
    document.Set("Count", count);
    return document;
}

// A world of 2 x 2 tiles as a server writes it, with only the required keys.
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

// Entries have keys with a letter and the position. A broken entry must not affect the others.
TEST(World, ReadsItemsSeedsAndCollectables) {
    const auto entry = [](auto... pairs) {
        BSONObject document;
        const auto set = [&](const auto& pair) { document.Set(pair.first, pair.second); };
        (set(pairs), ...);
        return document;
    };
    const BSONObject sign = entry(std::pair("class", "SignData"), std::pair("itemId", 7),
                                  std::pair("blockType", int(Sign)), std::pair("text", "Mind the gap"));
    const BSONObject stone = entry(std::pair("CollectableID", 5), std::pair("BlockType", int(Granite)),
                                   std::pair("Amount", 3), std::pair("InventoryType", 0), std::pair("PosX", 1.0),
                                   std::pair("PosY", 0.9), std::pair("IsGem", false), std::pair("GemType", 0));
    BSONObject document = SmallDocument();
    document.Set("WorldItems", entry(std::pair("W 9 9", sign), std::pair("nonsense", sign), std::pair("W 1 0", sign)));
    document.Set("Collectables", entry(std::pair("Count", 900), std::pair("C0", BSONObject()), std::pair("C1", stone)));
    document.Set("WorldRatingsKey",
                 entry(std::pair("Count", 1), std::pair("R0", entry(std::pair("U", "a"), std::pair("R", 4)))));
    document.Set("WorldStartPoint", entry(std::pair("x", 1), std::pair("y", 1)));

    SeedData seed;
    seed.blockType = Granite;
    document.Set("PlantedSeeds", entry(std::pair("S 0 1", seed.GetAsBSON())));
    ByteArray bytes = SimpleBSON::Dump(document).value();
    for (const BSONObject& each : {document, WorldLoader::ReadDocument(bytes)}) {
        World world;
        world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "small", BasicWorldBiome::Forest);
        WorldLoader(world, each).Finish();
        const auto* read = As<ISign>(world.GetWorldItemData({1, 0}));
        ASSERT_TRUE(read);
        EXPECT_EQ(read->text, "Mind the gap");
        EXPECT_EQ(world.GetWorldItemDataMapPoint(7), Vector2i(1, 0));
        EXPECT_TRUE(world.GetSeedDataAt({0, 1}));
        ASSERT_EQ(world.GetCollectablesCount(), 1);
        EXPECT_EQ(world.collectables[0].mapPoint, Vector2i(1, 1));
        EXPECT_EQ(world.GetWorldRatingsAverage(), 4);
        EXPECT_EQ(world.playerStartPosition, Vector2i(1, 1));
        EXPECT_EQ(world.playerSpawnPoint, Vector2i(1, 1)) << "no checkpoint is in use";
    }

    // Invalid bytes are noticed, although this part is read last.
    const std::string_view text = "Mind the gap";
    const auto found = std::search(bytes.begin(), bytes.end(), text.begin(), text.end());
    ASSERT_NE(found, bytes.end());
    found[-1] = 0x7F;  // now the text claims to be two billion letters long
    World world;
    world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "small", BasicWorldBiome::Forest);
    EXPECT_THROW(WorldLoader(world, WorldLoader::ReadDocument(bytes)).Finish(), BSONError);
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

TEST(World, WiresNeedNoHitPoints) {
    World world;
    world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "small", BasicWorldBiome::Forest);
    BSONObject document = SmallDocument();
    const auto gate = std::uint16_t(WiringLogicGateAND);
    document.Set("WiringLayer", ByteArray{std::uint8_t(gate), std::uint8_t(gate >> 8), 0, 0, 0, 0, 0, 0});
    document.Set("WiringLayerHitBuffers", std::vector<std::int32_t>{5, 0, 0, 0});
    WorldLoader(world, document).Finish();
    EXPECT_EQ(world.GetBlockWiringType({0, 0}), WiringLogicGateAND);
    EXPECT_EQ(world.GetTileState({0, 0}, LayerType::Wiring).hitBuffer, 5);
}

TEST(World, IsTheSameAfterSavingAndLoading) {
    World made, read;
    made.InitWorld("GARDEN", WorldLayoutType::Basic, "garden", BasicWorldBiome::Forest);
    made.worldLightingType = LightingType::Dark, made.worldWeatherType = WeatherType(2), made.musicIndex = 3;
    made.gravityMode = GravityMode::Low, made.currentWorldTag = WorldTag(1), made.clanID = 7;
    const auto settings = [](const World& world) {
        return std::tuple(world.worldLightingType, world.worldWeatherType, world.musicIndex, world.gravityMode,
                          world.currentWorldTag, world.clanID);
    };
    const auto document = SimpleBSON::Dump(made.GetEverythingAsBSON());
    read.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "garden", BasicWorldBiome::Forest);
    WorldLoader(read, SimpleBSON::Load(document.value())).Finish();
    EXPECT_EQ(SimpleBSON::Dump(read.GetEverythingAsBSON()), document);
    EXPECT_EQ(settings(read), settings(made));
    EXPECT_EQ(read.GetBlockCountInWorld(SoilBlock), made.GetBlockCountInWorld(SoilBlock));
    EXPECT_EQ(read.GetFirstMapPointOfBlockType(EntrancePortal), Vector2i(40, 30));
    const ByteArray packed = EncodeLzmaAlone(*document);
    EXPECT_EQ(DecodeLzmaAlone(packed), *document);
    EXPECT_LT(packed.size(), 50'000u) << "more would take too long over a slow connection";
}

// Damaged blocks heal, so a file doesn't contain the damage.
TEST(World, BlocksAreUndamagedAfterLoading) {
    World struck, read;
    for (World* world : {&struck, &read})
        world->InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "small", BasicWorldBiome::Forest);
    WorldLoader(struck, SmallDocument()).Finish();
    WorldLoader(read, WorldLoader::WriteDocument(struck)).Finish();
    EXPECT_EQ(read.GetBlockType({1, 0}), CaveWall);
    EXPECT_EQ(struck.GetTileState({1, 0}).hitsRequired, 20);
    EXPECT_EQ(read.GetTileState({1, 0}).hitsRequired, ConfigData::GetHitsRequired(CaveWall));
}

// The lists follow every change, and are sorted by column and row.
TEST(World, KnowsWhereEachTypeOfBlockIs) {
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

TEST(World, WeaponsHaveTheirFullRangeUnlessARuleLimitsIt) {
    World world;
    world.InitWorld("LOCAL", WorldLayoutType::Basic, "a", BasicWorldBiome::Forest);
    EXPECT_EQ(ConfigData::GetBlockRange(WeaponGunRevolver, world.ruleWeaponAllowedRange), 4);
}

TEST(World, APlaceholderIsHiddenOnce) {
    struct Screen : SilentWorldPresenter {
        void HideWaitingBlock(int index) override { hidden.push_back(index); }
        std::vector<int> hidden;
    } screen;
    World world(screen);
    world.InitWorld("LOCAL", WorldLayoutType::EmptyWhenIniting, "a", BasicWorldBiome::Forest);
    world.SetIsWaitingForBlock(true, {3, 3}, 7);
    for (const BlockType type : {Granite, None}) world.SetBlock(type, {3, 3});
    EXPECT_THAT(screen.hidden, testing::ElementsAre(7)) << "another tile may be using it by now";
}
