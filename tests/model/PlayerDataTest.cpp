// The player's record: its document, and the rules by which it changes.
#include <gtest/gtest.h>

#include "net/bson/SimpleBSON.h"
#include "net/transport/BrindleTime.h"
#include "player/record/AwardTexts.h"
#include "player/record/InventoryDataFactory.h"
#include "player/record/InventoryRecords.h"
#include "player/record/PlayerData.h"

namespace {
const InventoryKey soil(BlockType::SoilBlock, InventoryItemType::Block),
    seeds(BlockType::SoilBlock, InventoryItemType::Seed);

BSONObject OwnDocument() {
    BSONObject document;
    ByteArray inventory;
    for (const auto& [key, amount] : {std::pair(soil, 40), std::pair(seeds, 7)}) {
        Append(inventory, InventoryKey::InventoryKeyToInt(key));
        Append(inventory, std::int16_t(amount));
    }
    document.Set("gems", 1234);
    document.Set("slots", 20);
    document.Set("inv", inventory);
    document.Set("tutorialQuestCompleteState", true);
    return document;
}
ByteArray Bytes(const BSONObject& document) { return *SimpleBSON::Dump(document); }
}  // namespace

TEST(PlayerRecord, IsReadFromItsDocument) {
    BSONObject document = OwnDocument();
    document.Set("xpAmount", 100000);
    document.Set("cameraZoomLevel", 7);
    document.Set("cID", 5), document.Set("cMR", ClanMemberRank::Member);
    document.Set("playerAdminStatusKey", std::int64_t(2));  // only a 32-bit number counts
    const PlayerData player(Bytes(document));
    EXPECT_EQ(player.gems, 1234);
    EXPECT_EQ(player.GetCount(soil), 40);
    EXPECT_EQ(player.GetCount(seeds), 7);
    EXPECT_GT(player.xpLevel, 1);
    EXPECT_EQ(player.cameraZoomLevel, CameraZoomLevel::Far);
    EXPECT_EQ(player.GetClanMemberLevel(), 1);
    EXPECT_FALSE(player.IsPlayerCurrentlyAdmin());

    // Others' records hold their looks only.
    const PlayerData other(Bytes(document), true);
    EXPECT_EQ(other.inventory.Count(), 0);
    EXPECT_EQ(other.clanId, 5);

    document.Set("inv", ByteArray(8));
    EXPECT_THROW(PlayerData{Bytes(document)}, BSONError);
    EXPECT_THROW(PlayerData{Bytes(BSONObject())}, BSONError);
}

TEST(PlayerRecord, TellsWhatChangesInTheInventory) {
    PlayerData player;
    std::string told;
    PlayerData::inventoryItemAddedOrRemoved.Add(&player, [&](InventoryKey) { told += "item "; });
    PlayerData::inventoryItemAmountChanged.Add(
        &player, [&](InventoryKey, int now, int by) { told += fmt::format("{}{:+} ", now, by); });
    player.AddItemToInventory(soil, 5);
    player.AddItemToInventory(soil, 3);
    player.AddItemToInventory(soil, 0);
    player.RemoveItemsFromInventory(soil, 2);
    player.RemoveItemsFromInventory(soil, 6);
    player.RemoveItemsFromInventory(soil, 1);
    EXPECT_EQ(told, "item 8+3 6-2 item ");
}

TEST(PlayerRecord, KnowsWhatFits) {
    PlayerData player;
    player.inventorySlots = 1;
    EXPECT_EQ(player.CanPlayerPick(soil, 0), PickUpResult::StackFull);
    EXPECT_EQ(player.CanPlayerPick(soil, 999), PickUpResult::All);
    EXPECT_EQ(player.CanPlayerPick(soil, 1000), PickUpResult::Partial);
    player.AddItemToInventory(soil, 900);
    EXPECT_EQ(player.CanPlayerPick(soil, 99), PickUpResult::All);
    EXPECT_EQ(player.CanPlayerPick(soil, 100), PickUpResult::Partial);
    EXPECT_EQ(player.HowMuchCanPlayerPick(soil), 99);
    EXPECT_EQ(player.CanPlayerPick(seeds, 1), PickUpResult::NoSpace);
    const InventoryKey body(BlockType::BasicFace, InventoryItemType::Block);
    EXPECT_EQ(player.CanPlayerPick(body, 1), PickUpResult::NotAllowed);
}

TEST(PlayerRecord, MoneyNeitherOverflowsNorRunsBelowNothing) {
    PlayerData player;
    player.gems = 1'999'999'990;
    player.AddGems(100);
    EXPECT_EQ(player.gems, PlayerData::mostCurrency);
    player.RemoveGems(2'000'000'001);
    EXPECT_EQ(player.gems, 0);
    EXPECT_EQ(player.UseGemsIfPossible(0), UseResult::InvalidAmount);
    EXPECT_EQ(player.UseGemsIfPossible(1), UseResult::NotEnough);
    player.AddPendingRediDores(300);
    player.ConsumePendingRediDores(100);
    EXPECT_EQ(player.bc, 100);
    player.ConsumePendingRediDores(0);
    EXPECT_EQ(player.bc, 300);
}

TEST(PlayerRecord, HealthFollowsThePerks) {
    PlayerData player;
    player.xpLevel = 20;  // two slots
    EXPECT_EQ(player.ActivatePerk(PerksType::Healthy, true), 0);
    EXPECT_EQ(player.health, 1100);
    EXPECT_EQ(player.ActivatePerk(PerksType::Kamikaze, true, 0), 0);  // in its place
    EXPECT_EQ(player.health, 900);
    EXPECT_EQ(player.health, player.GetMaxHitPoints());
    EXPECT_EQ(player.ActivatePerk(PerksType::Vampire, true, 2), -1);

    EXPECT_FALSE(player.HitPlayer(500, false, true));
    EXPECT_EQ(player.HealPlayer(1000), 500);
    EXPECT_FALSE(player.HitPlayer(899, false, true));
    EXPECT_TRUE(player.HitPlayer(1, false, true));  // too soon to have regenerated
}

// An outfit that isn't whole, or isn't held, comes off.
TEST(PlayerRecord, WearsOnlyWhatItHolds) {
    using Slot = AnimationHotSpots;
    PlayerData player;
    const auto wear = [&](BlockType type, std::initializer_list<Slot> slots) {
        for (const Slot slot : slots) player.hotSpotsBlockTypes[slot] = type;
    };
    wear(BlockType::MountFlyingBathtub, {Slot::Mount});       // takes up the back, too
    wear(BlockType::HatCapBlue, {Slot::Hat});                 // isn't held
    wear(BlockType::ShoesBrown, {Slot::Shoes});               // is
    wear(BlockType::Underwear, {Slot::Tights, Slot::Shirt});  // is nobody's item
    player.AddItemToInventory(InventoryKey(BlockType::ShoesBrown), 1);
    player.ValidateWornItems();
    EXPECT_EQ(player.hotSpotsBlockTypes[Slot::Mount], BlockType::None);
    EXPECT_EQ(player.hotSpotsBlockTypes[Slot::Hat], BlockType::None);
    EXPECT_EQ(player.hotSpotsBlockTypes[Slot::Shoes], BlockType::ShoesBrown);
    EXPECT_EQ(player.hotSpotsBlockTypes[Slot::Shirt], BlockType::Underwear);
    EXPECT_EQ(player.hotSpotsBlockTypes[Slot::Face], BlockType::BasicFace);
}

TEST(PlayerRecord, LearnsRecipesOnce) {
    PlayerData player;
    for (const BlockType type : {BlockType(31), BlockType(32), BlockType(0), BlockType(4905)}) {
        EXPECT_TRUE(player.TryUnlockRecipe(type));
        EXPECT_FALSE(player.TryUnlockRecipe(type));
        EXPECT_TRUE(player.HasUnlockedRecipe(type));
    }
    EXPECT_FALSE(player.HasUnlockedRecipe(BlockType(33)));
}

TEST(PlayerRecord, AchievementsAreClaimedInOrder) {
    AchievementState state;
    state.SetLocalAchievementLevel(Achievement::Smasher, 2);
    EXPECT_TRUE(state.CanClaimReward(Achievement::Smasher, 1));
    EXPECT_FALSE(state.CanClaimReward(Achievement::Smasher, 2));
    EXPECT_EQ(state.GetAmountRequirementForNextLevel(Achievement::Smasher), 100000);
    state.SetLocalAchievementLevel(Achievement::MyWorld, 2);
    EXPECT_EQ(state.GetCurrentAchievementCompletionLevel(Achievement::MyWorld), 0);
    EXPECT_EQ(AchievementState::GetTotalAchievementsCount(), 149);
    EXPECT_EQ(AchievementState::GetReward(Achievement::Total, 7)->itemRewardType.blockType,
              BlockType::JumpsuitAnniversary);
}

TEST(AwardTexts, WeeksBelongToTheYearOfTheirThursday) {
    const std::pair<DateTime, const char*> cases[] = {{DateTime::FromDate(2023, 6, 15), "24/2023"},
                                                      {DateTime::FromDate(2021, 1, 1), "53/2021"},
                                                      {DateTime::FromDate(2018, 12, 31), "1/2018"},
                                                      {DateTime::FromDate(2025, 12, 29), "1/2025"},
                                                      {DateTime(), "1/1"}};
    for (const auto& [day, text] : cases) EXPECT_EQ(AwardTexts::WeekAndYear(day.ticks), text);
}
