#include <gtest/gtest.h>

#include "base/EnumNames.h"
#include "model/config/AvatarTypes.h"
#include "model/config/EnemyTypes.h"
#include "model/config/ItemTypes.h"
#include "model/config/NpcTypes.h"
#include "model/config/PetTypes.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/Minigames.h"
#include "model/data/DailyQuest.h"
#include "model/player/PlayerData.h"

// These numbers are stored and sent: one name too many or too few in a list shifts the rest.
TEST(Enumerations, KeepTheirNumbers) {
    EXPECT_EQ(int(InventoryItemType::BlockWiring), 12);
    EXPECT_EQ(int(InventoryOrderType::Throwables), 40);
    EXPECT_EQ(int(InventoryOrderType::WearableBasic), 60);
    EXPECT_EQ(int(InventoryOrderType::Seeds), 100);
    EXPECT_EQ(int(InventoryOrderType::BlockSigns), 120);
    EXPECT_EQ(int(InventoryOrderType::ShardUltraRares), 150);
    EXPECT_EQ(int(InventoryOrderType::END_OF_THE_ENUM), 169);
    EXPECT_EQ(int(InventorySubCategoryType::END_OF_THE_ENUM), 51);
    EXPECT_EQ(int(BlockSortingLayerType::Block), 15);
    EXPECT_EQ(int(BlockSortingLayerType::TreeBlockImageWithAlpha), 19);
    EXPECT_EQ(int(BlockSortingLayerType::CollectableGems), 26);
    EXPECT_EQ(int(BlockSortingLayerType::Player), 29);
    EXPECT_EQ(int(BlockSortingLayerType::FrontWithAlpha), 34);
    EXPECT_EQ(int(BlockSortingLayerType::LockBorders), 38);
    EXPECT_EQ(int(BlockSortingLayerType::END_OF_ENUM), 43);
}

// Saved players and worlds, and messages, contain these numbers: new names must be added at the end. Each line has a
// checksum of the names that existed when it was written. If you only rename one, update the checksum.
TEST(Enumerations, GrowAtTheirEnds) {
    const auto sumOf = [](const auto& names) {
        std::uint32_t sum = 0;
        for (const std::string& name : names)
            for (const char letter : name + ' ') sum = sum * 31 + std::uint8_t(letter);
        return sum;
    };
    EXPECT_EQ(sumOf(NamesUpTo(BlockType(4906))), 2365443649u);
    EXPECT_EQ(sumOf(NamesUpTo(AnimationHotSpots(35))), 4290687407u);
    EXPECT_EQ(sumOf(NamesUpTo(AnimationNames(175))), 155053609u);
    EXPECT_EQ(sumOf(NamesUpTo(StatisticsKey(35))), 3069464168u);
    EXPECT_EQ(sumOf(NamesUpTo(PerksType(36))), 4175282610u);
    EXPECT_EQ(sumOf(NamesUpTo(Achievement(48))), 1722957337u);
    EXPECT_EQ(sumOf(NamesUpTo(InstructionEventsCompleted(10))), 767062456u);
    EXPECT_EQ(sumOf(NamesUpTo(FTUESoldItemID(5))), 1000848021u);
    EXPECT_EQ(sumOf(NamesUpTo(LimitedOfferType(28))), 2685581621u);
    EXPECT_EQ(sumOf(NamesUpTo(Card(164))), 3631705947u);
    EXPECT_EQ(sumOf(NamesUpTo(ClanMemberRank(7))), 1505129382u);
    EXPECT_EQ(sumOf(NamesUpTo(ClanEvent(13))), 1012295920u);
    EXPECT_EQ(sumOf(NamesUpTo(FishingTournamentRule(25))), 2300754598u);
    EXPECT_EQ(sumOf(NamesUpTo(InfoType(34))), 2294621648u);
    EXPECT_EQ(sumOf(NamesUpTo(InfoNPCVisualType(22))), 2465828307u);
    EXPECT_EQ(sumOf(NamesUpTo(QuestNPCVisualType(6))), 3517809215u);
    EXPECT_EQ(sumOf(NamesUpTo(VendorNPCCatalog(11))), 4278121674u);
    EXPECT_EQ(sumOf(NamesUpTo(VendorNPCVisualLookType(11))), 3408682889u);
    EXPECT_EQ(sumOf(NamesUpTo(AIEnemyType(55))), 3895679028u);
    EXPECT_EQ(sumOf(NamesUpTo(AIPetTrainingType(7))), 1569070752u);
    EXPECT_EQ(sumOf(NamesUpTo(WorldLayoutType(23))), 1211244113u);
    EXPECT_EQ(sumOf(NamesUpTo(LayerBackgroundType(13))), 1981360494u);
    EXPECT_EQ(sumOf(NamesUpTo(WeatherType(14))), 3584524490u);
    EXPECT_EQ(sumOf(NamesUpTo(LightingType(5))), 893300915u);
    EXPECT_EQ(sumOf(NamesUpTo(WorldTag(16))), 1765583311u);
    EXPECT_EQ(sumOf(NamesUpTo(WorldRandomEventType(33))), 2086370866u);
    std::vector<std::string> quests;
    for (const auto& quest : DailyQuestGiver::questList.quests) quests.push_back(quest->ID);
    quests.resize(25);
    EXPECT_EQ(sumOf(quests), 3620273969u) << "the server refers to them by their rows";
}

TEST(Enumerations, KnowTheirNames) {
    EXPECT_EQ(NameOf(InventoryOrderType::BlocksBrindle), "BlocksBrindle");
    EXPECT_EQ(NameOf(InventoryItemType(200)), "");
    EXPECT_EQ(Named<AnimationNames>("rockROCK"), AnimationNames::RockRock);
    EXPECT_EQ(Named<AnimationNames>("Rock"), std::nullopt);
}
