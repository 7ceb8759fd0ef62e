#include "localserver/answers/Loot.h"
#include "model/config/csv/Tables.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

using enum BlockType;

TEST(Loot, ATreeGivesAllThatItBearsOnceItHasGrown) {
    ConfigData::InitConfigData();
    World world;
    world.InitEmpty(WorldType::Default);
    const Vector2i p{5, 5};
    SeedData tree;
    tree.blockType = SoilBlock;
    tree.harvestSeeds = 2, tree.harvestBlocks = 4, tree.harvestGems = 7;
    world.SetBlock(Tree, p);
    const auto harvest = [&](int secondsAgo) {
        tree.growthEndTime = BrindleTime::Get().AddSeconds(-secondsAgo);
        world.ForceSetPlantedSeed(p, tree);
        return LootOf(world, p, LayerType::Block, PlayerData());
    };
    const Loot tooEarly = harvest(-5), grown = harvest(5);
    EXPECT_EQ(std::tuple(tooEarly.items.size(), tooEarly.gems, tooEarly.experience), std::tuple(0u, 0, 0));
    ASSERT_GE(grown.items.size(), 2u);
    EXPECT_EQ(std::pair(grown.items[0].GetInventoryKey(), grown.items[0].amount),
              std::pair(InventoryKey(SoilBlock, InventoryItemType::Seed), std::int16_t(2)));
    EXPECT_EQ(std::pair(grown.items[1].GetInventoryKey(), grown.items[1].amount),
              std::pair(InventoryKey(SoilBlock), std::int16_t(4)));
    EXPECT_EQ(grown.gems, 7);
    world.SetBlock(None, p);
    world.SetBlock(SoilBlock, p);
    EXPECT_EQ(grown.experience, 2 * LootOf(world, p, LayerType::Block, PlayerData()).experience)
        << "twice what its block brings";
}
