// How the tables of packs, recipes, quests and cards are read.
#include <gmock/gmock.h>

#include "base/Log.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/csv/Parsers.h"
#include "model/data/AIEnemyConfigData.h"
#include "model/data/CardConfigData.h"
#include "model/data/DailyQuest.h"
#include "model/data/IapItems.h"
#include "model/data/ItemPacks.h"
#include "model/data/QuestGivers.h"
#include "model/data/Recipes.h"
#include "model/data/VendorCatalogs.h"

using enum BlockType;
using testing::ElementsAre;

namespace {
std::string Tabs(std::string commas) {
    std::replace(commas.begin(), commas.end(), ',', '\t');
    return commas;
}
}  // namespace

TEST(DesignerTables, PacksReadTheirDropsFromSeveralRows) {
    const std::string head = ",Kits,,False,NONE,,1,2,500,0,", rest = ",,,False,,,,,", noDrop = ",,,,,";
    oCsvParser::ParseItemPacks("PACK,First" + head + "1,1,3" + "," + noDrop + "," + noDrop + rest + "\n" +  //
                               "x,,,,,,,,,,,,,,1,0,5,10,-,4,1,0,5,10,-,,,,,,,,,\n" +                        //
                               "PACK,Second" + head + ",," + "," + noDrop + "," + noDrop + rest + "\n");
    ASSERT_EQ(ItemPacks::itemPacks.Find("Kits")->size(), 2u);
    const ItemPack& first = *ItemPacks::FindItemPack("First");
    ASSERT_EQ(first.sureDrops.size(), 1u);
    EXPECT_EQ(first.sureDrops[0].item, InventoryKey(SoilBlock, InventoryItemType::Seed));
    ASSERT_EQ(first.randomDropsBucket1.size(), 1u);
    EXPECT_EQ(first.randomDropsBucket1[0].valuation, ItemRollValuation::UltraRare);
    EXPECT_TRUE(first.randomDropsBucket2.empty());  // its rarity is missing
    EXPECT_TRUE(ItemPacks::FindItemPack("Second")->sureDrops.empty());
    EXPECT_FALSE(ItemPacks::GetItemPack("Third").HasValidID());
}

TEST(DesignerTables, ABadRowIsLeftOutAndReported) {
    const int errors = LoggedErrorCount();
    oCsvParser::ParseIAPs(
        "1,0,,1000,0,0,0,0,1,,,0,0,,,0,,99\n"
        "2,0,,1000,0,0,1,,1,,,0,0,,,0,,99\n"             // a currency amount without a currency
        "3,0,,1000,0,0,0,0,1,,,2,3,12/24/2025,,6,,99\n"  // a season without an end
        "17,3,,1000,0,0,0,0,1,,,2,3,12/24/2025,12/26/2025,6,,99\n");
    EXPECT_EQ(LoggedErrorCount() - errors, 2);
    EXPECT_EQ(IapItems::GetIdWithProductId("Gems01"), 1);
    EXPECT_EQ(IapItems::GetIdWithProductId("Gems02"), -1);
    const IapItem xmas = IapItems::GetItemWithLimitedOfferType(LimitedOfferType::XmasBundle);
    EXPECT_EQ(xmas.seasonStart, DateTime::FromDate(2025, 12, 24, 10));
}

TEST(DesignerTables, RecipesCollectIngredientsAndShareDefaults) {
    oCsvParser::ParseFishingGears("TITLE,5,1,2,300\n,,2,3,\nTITLE,6,1,1,100\nTITLE,5,3,9,400\n");
    ASSERT_EQ(FishingGears::fishingGears.Count(), 2u);
    const Recipe& replaced = *FishingGears::GetFishingGear(BlockType(5));
    EXPECT_EQ(replaced.gemsAmount, 400);
    EXPECT_EQ(replaced.requiredIngredients.size(), 1u);
    EXPECT_EQ(FishingGears::fishingGears.begin()->first, BlockType(5));  // it keeps its position

    oCsvParser::ParseMagicCauldron("DEFAULTS,0,7,1,5,1,1,0,1\nPOTION,2303,8,0,,2,3,,\n,,9,?,4\n");
    const PotionData& potion = *PotionDatas::GetPotionData(PotionHealing);
    EXPECT_TRUE(potion.isCraftable);
    ASSERT_EQ(potion.itemRequirements.size(), 2u);
    EXPECT_EQ(potion.itemRequirements[0].requiredAmount, 5);
    EXPECT_NE(potion.itemRequirements[0].itemType.itemType, InventoryItemType::Seed);
    EXPECT_EQ(potion.itemRequirements[1].itemType.itemType, InventoryItemType::Seed);
    EXPECT_EQ(PotionDatas::potions.Count(), 1u);
}

TEST(DesignerTables, StepsOfAQuestFollowEachOther) {
    const std::string step = "False,TITLE,QUEST_UNKNOWN_DESC,TALK,DONE,Tracking,Break,World_Block,SoilBlock,False,";
    const std::string prize = ",,,,,GEM,False,Gem,100,10,5,,,20000\n";
    oCsvParser::ParseDailyQuests(Tabs("dig,Breaking,,," + step + "20" + prize + "dig,Breaking,,," + step + "30" +
                                      prize + "no,Breaking,,," + step + "0" + prize + "dig,Breaking,,," + step + "40" +
                                      prize));
    const auto& list = DailyQuestGiver::questList;
    ASSERT_EQ(list.quests.size(), 3u);  // one for each good row, numbered like the server's
    EXPECT_EQ(list.GetQuest(0)->steps.size(), 2u);
    EXPECT_EQ(list.GetQuest(2)->steps.size(), 1u);
    EXPECT_EQ(list.GetQuest(0)->steps[0].xpGiven, 0);  // the table gives more XP than a quest may
    EXPECT_EQ(list.GetQuest(3), nullptr);
    list.GetQuest(0)->SetCurrentProgress(0, 7);
    EXPECT_EQ(list.FindQuest("dig")->steps[0].currentAmount, 0);  // everybody gets a copy

    const std::string strange = "False,TITLE,QUEST_UNKNOWN_DESC,TALK,DONE,Other,Break,World_Block,SoilBlock,False,";
    oCsvParser::ParseDailyQuests(
        Tabs("odd,Breaking,,," + strange + "20" + prize + "odd,Breaking,,," + step + "30" + prize));
    EXPECT_TRUE(list.quests.empty());  // the second row belongs to a quest of an unknown type

    QuestGiver giver;
    for (const int wave : {0, 0, 1, 0}) giver.AddToQuestLine({.wave = wave, .isWaveStep = true});
    EXPECT_THAT(giver.waveCounts, ElementsAre(3, 1));
    EXPECT_EQ(giver.GetPhaseInfo(3)->myQuestStep, 3);
}

TEST(DesignerTables, VendorsSellForGemsCoinsAndItems) {
    const int errors = LoggedErrorCount();
    oCsvParser::ParseVendorNPCCatalogs(
        "DEFAULTS,ITEM,5,3,0,100,GEM,0,0,,0,,\n"
        "2,,1,,,50,,,,,,,7\n"
        ",REDIDORE,1,10,,500,gem,,,,,,\n"
        ",SEED,1,1,,4,ITEM,9,,,,,\n"
        ",NOTHING,1,1,,4,ITEM,9,,,,,\n");
    const VendorCatalogData& catalog = *VendorCatalogs::GetVendorCatalogData(VendorNPCCatalog(2));
    EXPECT_EQ(catalog.version, 7);
    ASSERT_EQ(catalog.availableItems.size(), 3u);
    EXPECT_EQ(catalog.availableItems[0].soldItemAmount, 3);
    EXPECT_EQ(catalog.availableItems[1].soldItemCurrencyType, Currency::RediDore);
    EXPECT_EQ(catalog.availableItems[2].priceItem.blockType, BlockType(9));
    EXPECT_EQ(catalog.availableItems[2].indexInCatalog, 2);
    EXPECT_EQ(LoggedErrorCount() - errors, 1);
}

TEST(DesignerTables, AVendorsDefaultPriceKeepsItsItemType) {
    oCsvParser::ParseVendorNPCCatalogs("DEFAULTS,ITEM,5,3,0,100,SEED,9,0,,0,,\n2,,1,,,50,ITEM,,,,,,7\n");
    const VendorCatalogData& catalog = *VendorCatalogs::GetVendorCatalogData(VendorNPCCatalog(2));
    EXPECT_EQ(catalog.availableItems.at(0).priceItem, InventoryKey(BlockType(9), InventoryItemType::Seed));
}

TEST(DesignerTables, EnemiesAndCardsUseDefaultsForEmptyCells) {
    std::string enemy = "12,12";
    for (int cell = 2; cell <= 20; cell++) enemy += ",";
    oCsvParser::ParseAIEnemies("DEFAULTS,,700,0,0,0,0,0,0,0,9,0,0,0,0,0,0,5,1,10,Monster\n" + enemy + "\n" +
                               "13,14,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,Other\n");
    EXPECT_EQ(AIEnemyConfigData::GetMaxHitPoints(AIEnemyType::Wraith), 700);
    EXPECT_EQ(AIEnemyConfigData::GetName(AIEnemyType::Wraith), "Monster");
    for (const int number : {13, 14}) EXPECT_NE(AIEnemyConfigData::GetName(AIEnemyType(number)), "Other");

    oCsvParser::ParseCardGame(",12,Pip,,1,,,,,,,,,,,,,,wraith\n,13,,,,,,,,,,,,,,,,,7 8 9\n");
    const CardImageSetting& first = CardConfigData::GetCardConfig(Card(12)).image;
    EXPECT_EQ(first.aiEnemyType, AIEnemyType::Wraith);
    EXPECT_EQ(first.gears.size(), 1u);
    EXPECT_EQ(CardConfigData::GetCardConfig(Card(13)).image.gears.size(), 3u);
    EXPECT_EQ(CardConfigData::GetCardConfig(Card(13)).cardName, "TODO");
}
