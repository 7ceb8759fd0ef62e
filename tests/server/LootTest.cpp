#include <functional>

#include "base/Random.h"
#include "localserver/answers/Loot.h"
#include "model/config/Limits.h"
#include "model/config/csv/Tables.h"
#include "model/data/Familiars.h"
#include "model/transport/BrindleTime.h"
#include "model/world/Seeds.h"
#include "tests/server/TestClient.h"

using enum BlockType;

TEST(Loot, AGrownTreeGivesItsWholeHarvest) {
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
        << "twice as much as its block";
}

// The shop sells nearly all familiars as eggs. Without a record they couldn't eat or grow.
TEST(Loot, OneFamiliarHatchesFromEachEgg) {
    ConfigData::InitConfigData();
    World world;
    world.InitEmpty(WorldType::Default);
    const Vector2i p{5, 5};
    world.SetBlock(Tree, p);
    for (const auto& [type, familiar] : Familiars::familiars) {
        world.ForceSetPlantedSeed(p, Seeds::GenerateSeedData(type, p, BrindleTime::Get().AddDays(-3), 1, 1, false));
        int hatched = 0;
        for (const CollectableData& item : LootOf(world, p, LayerType::Block, PlayerData()).items) {
            if (item.blockType != type) continue;
            hatched += item.amount;
            EXPECT_TRUE(item.inventoryData) << NameOf(type);
        }
        EXPECT_EQ(hatched, 1) << NameOf(type);
    }
}

TEST(Loot, PerksFindMore) {
    ConfigData::InitConfigData();
    World world;
    world.InitEmpty(WorldType::Default);
    const Vector2i p{5, 5};
    world.SetBlock(Sand, p);
    const auto find = [&](PerksType perk, const std::function<int(const Loot&)>& count) {
        Random::Seed(7);
        PlayerData digger;
        digger.xpLevel = ConfigData::xpMaxLevel;
        digger.ActivatePerk(perk, true, 0);
        int found = 0;
        for (int i = 0; i < 40'000; i++) found += count(LootOf(world, p, LayerType::Block, digger));
        return double(found);
    };
    const auto amountOf = [](BlockType type) {
        return [type](const Loot& loot) {
            return int(std::ranges::count(loot.items, InventoryKey(type), &CollectableData::GetInventoryKey));
        };
    };
    const auto gems = [](const Loot& loot) { return loot.gems; };
    const auto more = [&](PerksType perk, const std::function<int(const Loot&)>& count) {
        return find(perk, count) / find(PerksType::Healthy, count);
    };
    EXPECT_NEAR(more(PerksType::ScentOfGold, gems), 1.1, 0.03);
    EXPECT_NEAR(more(PerksType::CarefulWreck, amountOf(Sand)), 2, 0.2);
    for (const BlockType lump : {FossilPuzzle, MonolithPuzzle})
        EXPECT_NEAR(more(PerksType::PuzzleSolver, amountOf(lump)), 1.3, 0.25);
}
