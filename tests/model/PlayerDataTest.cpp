// The rules for changing a player's record.
#include "model/config/rules/Minigames.h"
#include "model/items/Containers.h"
#include "model/player/AwardTexts.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/SilentPlayerPresenter.h"
#include "model/world/CollectableData.h"
#include "tests/model/RecordTest.h"
#include "tests/support/Items.h"

using testing::ElementsAre;
using PlayerRecord = RecordTest;

namespace {
constexpr int most = std::numeric_limits<int>::max();
}  // namespace

TEST_F(PlayerRecord, ReportsChangesOfTheInventory) {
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

TEST_F(PlayerRecord, ListenersFindNoItemRecordDuringAddingOrRemoving) {
    PlayerData player;
    const InventoryKey pickaxe(BlockType::WeaponPickAxe);
    std::vector<bool> found;
    PlayerData::inventoryItemAddedOrRemoved.Add(
        &player, [&](InventoryKey key) { found.push_back(player.GetInventoryData(key) != nullptr); });
    player.AddItemToInventory(pickaxe, 1, InventoryDataFactory::SpawnDataClassForEnum(pickaxe.blockType));
    EXPECT_TRUE(player.HasValidMiningPickaxe());
    player.DecreaseItemDurability(pickaxe, most);
    EXPECT_FALSE(player.HasValidMiningPickaxe());
    player.RemoveItemsFromInventory(pickaxe);
    EXPECT_THAT(found, ElementsAre(false, false));
}

TEST_F(PlayerRecord, AStackNeverWrapsAround) {
    PlayerData player;
    for (const int amount : {30'000, 30'000, most}) player.AddItemToInventory(soil, amount);
    EXPECT_EQ(player.GetCount(soil), 32'767);
}

TEST_F(PlayerRecord, ShowsItsItemsInOrder) {
    using enum BlockType;
    const auto seed = [](BlockType type) { return InventoryKey(type, InventoryItemType::Seed); };
    const std::vector<InventoryKey> ordered = {InventoryKey(WeaponShortSword),
                                               InventoryKey(HatCapBlue),
                                               InventoryKey(HatCapGreen),
                                               seed(Fertilizer),
                                               seed(FamiliarBat1A),
                                               seed(Granite),
                                               soil};
    PlayerData player;
    for (auto key = ordered.rbegin(); key != ordered.rend(); ++key) player.AddItemToInventory(*key);
    EXPECT_EQ(player.GetInventoryAsOrderedByInventoryItemType(), ordered);
}

TEST_F(PlayerRecord, CountsTheSlotsMissingForRewards) {
    const std::vector<CollectableData> rewards = {{BlockType::SoilBlock, 100, InventoryItemType::Block},
                                                  {BlockType::Sand, 1, InventoryItemType::Block},
                                                  {BlockType::Sand, 1, InventoryItemType::Block}};
    PlayerData player;
    player.AddItemToInventory(soil, 900);
    for (const auto& [slots, lacking] : {std::pair(3, 0), std::pair(2, 1), std::pair(0, 3)}) {
        player.inventorySlots = std::int16_t(slots);
        int extra = -1;
        EXPECT_EQ(player.DoesPlayerHaveRoomForMultipleItems(rewards, extra), lacking == 0);
        EXPECT_EQ(extra, lacking);
    }
    InventoryKey tooMuch;
    EXPECT_FALSE(player.DoesPlayerHaveRoomForMultipleStacks(rewards, tooMuch));
    EXPECT_EQ(tooMuch, soil);
}

TEST_F(PlayerRecord, KnowsHowMuchFits) {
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

TEST_F(PlayerRecord, MoneyNeitherOverflowsNorGoesBelowZero) {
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

TEST_F(PlayerRecord, HealthFollowsThePerks) {
    PlayerData player;
    player.activePerks = {PerksType::NONE};
    EXPECT_EQ(player.ActivatePerk(PerksType::Healthy, true), -1);  // there is no slot yet
    player.xpLevel = 20;                                           // now there are two
    EXPECT_EQ(player.ActivatePerk(PerksType::Healthy, true), 0);
    EXPECT_EQ(player.health, 1100);
    EXPECT_EQ(player.ActivatePerk(PerksType::Kamikaze, true, 0), 0);  // it replaces the other
    EXPECT_EQ(player.health, 900);
    EXPECT_EQ(player.health, player.GetMaxHitPoints());
    EXPECT_EQ(player.ActivatePerk(PerksType::Vampire, true, 2), -1);

    EXPECT_FALSE(player.HitPlayer(500, false, true));
    EXPECT_EQ(player.HealPlayer(1000), 500);
    EXPECT_FALSE(player.HitPlayer(899, false, true));
    EXPECT_TRUE(player.HitPlayer(1, false, true));  // too soon after a hit to have regenerated
}

// Clothes that the player doesn't have, or that aren't worn completely, are taken off.
TEST_F(PlayerRecord, WearsOnlyOwnedClothes) {
    using Slot = AnimationHotSpots;
    PlayerData player;
    const auto wear = [&](BlockType type, std::initializer_list<Slot> slots) {
        for (const Slot slot : slots) player.hotSpotsBlockTypes[slot] = type;
    };
    wear(BlockType::MountFlyingBathtub, {Slot::Mount});       // should take up the back, too
    wear(BlockType::HatCapBlue, {Slot::Hat});                 // not owned
    wear(BlockType::ShoesBrown, {Slot::Shoes});               // owned
    wear(BlockType::Underwear, {Slot::Tights, Slot::Shirt});  // part of the body, not an item
    wear(BlockType::VampireFangs, {Slot::Mouth});             // not owned, and in a slot that must not be empty
    player.AddItemToInventory(InventoryKey(BlockType::ShoesBrown), 1);
    player.ValidateWornItems();
    EXPECT_EQ(player.hotSpotsBlockTypes[Slot::Mount], BlockType::None);
    EXPECT_EQ(player.hotSpotsBlockTypes[Slot::Hat], BlockType::None);
    EXPECT_EQ(player.hotSpotsBlockTypes[Slot::Shoes], BlockType::ShoesBrown);
    EXPECT_EQ(player.hotSpotsBlockTypes[Slot::Shirt], BlockType::Underwear);
    EXPECT_EQ(player.hotSpotsBlockTypes[Slot::Mouth], BlockType::BasicMouth);
}

TEST_F(PlayerRecord, ACostumeIsWornWithoutOwningItUntilItExpires) {
    PlayerData player;
    for (int slot = 1; slot <= 33; slot++) player.hotSpotsBlockTypes[slot] = BlockType::CostumeWerewolf;
    player.SetPlayerCostume(PlayerCostumeType::Werewolf);
    player.ValidateWornItems();
    player.ValidatePlayerCostumeType();
    EXPECT_TRUE(player.DoPlayerWearWearable(BlockType::CostumeWerewolf));
    SetNow(At(0, 0.26));
    player.ValidatePlayerCostumeType();
    EXPECT_EQ(player.hotSpotsBlockTypes, PlayerData::DefaultLook());
    EXPECT_EQ(player.playerCostumeType, PlayerCostumeType::None);
}

TEST_F(PlayerRecord, SwapsClothesWithAMannequinWhenThereIsRoom) {
    using enum BlockType;
    using enum SwapClothesResult;
    struct Case {
        std::vector<BlockType> onMannequin;
        int fangsHeld, freeSlots;
        SwapClothesResult result;
    };
    // The player wears fangs, and holds a full stack of blue caps.
    const Case cases[] = {{{ShoesBrown}, 1, 0, Possible},
                          {{ShoesBrown}, 1, -1, Possible},
                          {{ShoesBrown}, 2, 0, NotEnoughSlots},
                          {{ShoesBrown, VampireFangs}, 1, 0, NotEnoughSlots},
                          {{ShoesBrown, CapeGreen}, 1, 1, Possible},
                          {{VampireFangs}, 999, 0, Possible},
                          {{HatCapBlue}, 1, 5, StackFull},
                          {{}, 0, 5, Error}};
    for (const Case& each : cases) {
        PlayerData player;
        player.hotSpotsBlockTypes[AnimationHotSpots::Mouth] = VampireFangs;
        player.AddItemToInventory(InventoryKey(VampireFangs), each.fangsHeld);
        player.AddItemToInventory(InventoryKey(HatCapBlue), 999);
        player.inventorySlots = std::int16_t(player.inventory.Count() + each.freeSlots);
        IMannequin mannequin;
        for (const BlockType type : each.onMannequin) mannequin.items.push_back({InventoryKey(type)});
        EXPECT_EQ(player.CanPlayerSwapClothesWith(&mannequin), each.result) << &each - cases;
    }
}

TEST_F(PlayerRecord, LevelsAreCelebratedOnceAndClaimedOneByOne) {
    struct Avatar : SilentPlayerPresenter {
        Avatar() { SetCurrent(this); }
        ~Avatar() override { SetCurrent(nullptr); }
        void WaitToDoLevelUpEffects(int level) override { levels.push_back(level); }
        std::vector<int> levels;
    } avatar;
    PlayerData player;
    player.gems = 0;
    EXPECT_FALSE(player.GiveExperience(599));
    EXPECT_TRUE(player.GiveExperience(1401));
    for (const bool isThere : {true, true, false}) EXPECT_EQ(player.ClaimLevelUpReward(), isThere);
    EXPECT_EQ(player.gems, 100);
    EXPECT_TRUE(player.GiveExperience(most));
    EXPECT_FALSE(player.GiveExperience(1));
    EXPECT_EQ(player.xpAmount, 11'940'000);
    EXPECT_THAT(avatar.levels, ElementsAre(3, 200));
}

TEST_F(PlayerRecord, LeavingAClanRemovesItsGesturesAndQuests) {
    PlayerData player = Read(HandWritten::Veteran());
    player.GiveExperience(1'000'000);
    EXPECT_EQ(player.clanMemberXP, 100'000);  // as much as the next level needs
    EXPECT_TRUE(player.IsClanMemberLevelUpAvailable());
    player.SetClanID(0);
    EXPECT_EQ(player.GetCurrentClanLevel(), 0);
    EXPECT_FALSE(player.clanQuestsPersonal[2].currentQuest);
    EXPECT_THAT(player.GetBodyExpressionList(), ElementsAre(47, 48, 49, 50, testing::Ne(int(AnimationNames::ThisWay))));
}

TEST_F(PlayerRecord, AFishingPrizeWaitsUntilTheNextTournament) {
    constexpr std::int64_t baby = 0b0010, pro = 0b1000;
    PlayerData player;
    player.SetFishingTournamentData(baby | pro, At(30).ticks);  // no such cup
    EXPECT_FALSE(player.GetFishingTournamentClaimPending());
    player.SetFishingTournamentData(pro, At(30).ticks);
    // The Pro Cup runs from Friday 24 to Sunday 26 January.
    const std::tuple<DateTime, bool, FishingTournamentType> cases[] = {
        {At(0), false, FishingTournamentType::ProCup},
        {At(6, 7.9), false, FishingTournamentType::ProCup},
        {At(6, 8.1), true, FishingTournamentType::END_OF_THE_ENUM},
        {At(8, 8.1), false, FishingTournamentType::END_OF_THE_ENUM}};
    for (const auto& [now, competes, pending] : cases) {
        SetNow(now);
        EXPECT_EQ(player.IsPlayerCompetingInAFishingTournament(), competes);
        EXPECT_EQ(player.GetCurrentPendingFishingCup(), pending);
    }
    SetNow(At(31));
    EXPECT_EQ(player.GetCurrentFishingCupRules(), 0);
}

TEST_F(PlayerRecord, RemindsOfAnOfferOnceAtEachPoint) {
    PlayerData player = Read(HandWritten::Veteran());  // the offer ends in 120 hours
    for (const auto& [hoursLeft, reminds] :
         std::vector<std::pair<int, bool>>{{100, true}, {73, false}, {71, true}, {70, false}, {1, true}, {-1, false}}) {
        SetNow(At(5, -hoursLeft));
        EXPECT_EQ(player.GetLimitedOfferReminder() == LimitedOfferType::SantasSleighBundle, reminds) << hoursLeft;
    }
}

TEST_F(PlayerRecord, OnlyStaffCanAskForStaffModes) {
    for (const auto& [status, wishes] :
         {std::pair(AdminStatus::Influencer, "--"), std::pair(AdminStatus::Moderator, "u-"),
          std::pair(AdminStatus::Admin, "ue")}) {
        PlayerData player;
        player.playerAdminStatus = status;
        player.SetAdminWantsToGoUndercoverMode(true);
        player.SetAdminWantsToEditWorld(true);
        EXPECT_EQ(
            (std::string{player.adminWantsToGoUndercoverMode ? 'u' : '-', player.adminWantsToEditWorld ? 'e' : '-'}),
            wishes);
    }
}

TEST_F(PlayerRecord, LearnsRecipesOnce) {
    PlayerData player;
    for (const BlockType type : {BlockType(31), BlockType(32), BlockType(0), BlockType(4905)}) {
        EXPECT_TRUE(player.TryUnlockRecipe(type));
        EXPECT_FALSE(player.TryUnlockRecipe(type));
        EXPECT_TRUE(player.HasUnlockedRecipe(type));
    }
    EXPECT_FALSE(player.HasUnlockedRecipe(BlockType(33)));
    player.itemsUnlocked = {0x7FFF'FFFF};  // all bits of a word except the last
    EXPECT_TRUE(player.TryUnlockRecipe(BlockType(31)));
}

TEST_F(PlayerRecord, AchievementsAreClaimedInOrder) {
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
