// Player documents, written by hand, and the records that are read from them.
#include "model/bson/SimpleBSON.h"
#include "model/config/Expressions.h"
#include "model/data/DailyQuest.h"
#include "model/data/InfoGivers.h"
#include "model/data/VendorCatalogs.h"
#include "model/player/BankItemData.h"
#include "model/player/BestSetEntryData.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryRecords.h"
#include "model/player/PlayerFaceData.h"
#include "tests/model/RecordTest.h"
#include "tests/support/Items.h"

using namespace HandWritten;
using enum BlockType;
using testing::ElementsAre;
using Slot = AnimationHotSpots;
using PlayerDocument = RecordTest;

// Each test runs twice: with a document written by hand, and with one that was read and written again.
class KeptPlayer : public RecordTest, public testing::WithParamInterface<bool> {
protected:
    static PlayerData Read(const Entries& entries, bool remote = false) {
        if (!GetParam()) return RecordTest::Read(entries, remote);
        const PlayerData read = RecordTest::Read(entries);
        return PlayerData(SimpleBSON::Dump(read.GetAsBSON()).value(), remote);
    }
};
INSTANTIATE_TEST_SUITE_P(Written, KeptPlayer, testing::Values(false, true),
                         [](const auto& info) { return info.param ? "Again" : "ByHand"; });

TEST_P(KeptPlayer, OfOthersOnlyLookAndClanAreRead) {
    const PlayerData p = Read(Veteran(), true);
    EXPECT_EQ(p.hotSpotsBlockTypes[Slot::TopArmItem], WeaponPickAxe);
    EXPECT_EQ(p.hotSpotsBlockTypes[Slot::Tights], Underwear);  // the list doesn't reach this slot
    EXPECT_EQ(std::tuple(p.familiarBlockType, p.familiarName, p.isFamiliarMaxLevel),
              std::tuple(FamiliarKite1A, "Gale", true));
    EXPECT_EQ(std::tuple(p.defaultFaceAnimationIndex, p.skinColorIndex, p.gender, p.countryCode),
              std::tuple(11, 3, Gender::Female, 246));
    EXPECT_THAT((std::array{p.playerCostumeEndTime, p.accountAge, p.vipEndTime, p.playerBuffEndTime}),
                ElementsAre(At(-2), At(-400), At(3), At(1)));
    EXPECT_TRUE(p.IsPlayerCurrentlyMod() && p.isTrustedPlayer && !p.showOnlineStatus && !p.showLocation);
    EXPECT_THAT((std::array{p.experienceLevel, p.xpLevel, p.lastLevelClaim, p.passiveEffects, p.playerBuffType}),
                ElementsAre(3, 20, 18, 9, 2304));
    EXPECT_EQ(p.GetStatistic(StatisticsKey::Blocks_Placed), 7);
    EXPECT_EQ(p.GetIndexOfPerk(PerksType::QuestHoarder), 1);
    EXPECT_EQ(std::tuple(p.clanMemberRank, p.clanFaction, p.clanName, p.clanTag),
              std::tuple(ClanMemberRank::Elder, ClanFaction::Dark, "Moles", "MOL"));
    EXPECT_THAT((std::array{p.clanId, p.currentClanLevel, p.clanMemberLevel, p.clanMemberXP, p.totalClanMemberXP,
                            p.totalClanMemberGems, p.GetPlayerAgeInClanInDays()}),
                ElementsAre(77, 5, 3, 1200, 80'000, 650, 10));
    EXPECT_EQ(p.gems, PlayerData().gems);
    EXPECT_EQ(p.inventory.Count(), 0);
}

TEST_P(KeptPlayer, ReadsHoldingsAndSettings) {
    PlayerData p = Read(Veteran());
    EXPECT_THAT((std::array<int, 6>{p.gems, p.bc, p.inventorySlots, p.bankSlots, p.GetCount(soil), p.GetCount(seeds)}),
                ElementsAre(1234, 56, 35, 10, 40, 7));
    EXPECT_EQ(p.GetBeltItem(), seeds);
    // Worn items can only be checked once the inventory has been read.
    EXPECT_THAT(p.GetPlayerWearWearablesAndWeaponBlockTypes(), ElementsAre(WeaponPickAxe));
    EXPECT_TRUE(p.DoPlayerWearFamiliar(FamiliarKite1A));
    EXPECT_EQ(p.GetItemDurability(InventoryKey(WeaponPickAxe)), 4321);
    const FamiliarInventoryData* kite = p.GetFamiliarData(FamiliarKite1A);
    ASSERT_TRUE(kite);
    EXPECT_EQ(std::tuple(kite->name, kite->isNameChanged, kite->dateOfBirthTicks, kite->level, kite->foodEaten),
              std::tuple("Gale", true, Day(-90), 4, 17));

    EXPECT_EQ(std::tuple(p.cameraZoomLevel, p.cameraZoomValue, p.nameChangeCounter, p.skinColorIndexBeforeOverride),
              std::tuple(CameraZoomLevel::Near, 0.75f, 2, 4));
    EXPECT_TRUE(p.HasCompletedIntroTutorial() && !p.optedToTerms && p.hasClaimedAdditionalAdBasedDailyBonus);
    EXPECT_THAT(
        (std::array{p.lastNormalDailyBonusClaimTime, p.lastVIPDailyBonusClaimTime, p.lastFreePrizeClaimTime,
                    p.nextDailyBonusGiveAwayClaimTime, p.nextClanGemBonusGiveAwayClaimTime,
                    p.nextNormalDailyBonusClaimTime, p.nextVIPDailyBonusClaimTime, p.nextDailyAdsRefreshTime,
                    p.nextDailyPvpRewardsRefreshTime, p.nextWelcomeGiftClaimTime, p.worldTimeLimitEndTimestamp}),
        ElementsAre(At(-3), At(-4), At(-5), At(4), At(5), At(6), At(7), At(8), At(9), At(10), At(11)));
    EXPECT_TRUE(p.IsAdminOnGhostMode() && p.IsAdminIgnoringPortals());
    EXPECT_FALSE(p.adminWantsToBeSummoned || p.IsAdminShowingKickBanInfo() || p.IsAdminOnNoobMode());
    EXPECT_EQ(p.GetAdminsNameOnUndercoverMode(), "Nobody");
    EXPECT_THAT(p.GetBodyExpressionList(), ElementsAre(47, 48, 49, 50, 76));
    EXPECT_TRUE(p.IsExpressionBought(AnimationNames::FaceDevastated));
}

TEST_P(KeptPlayer, ReadsActivitiesAndProgress) {
    PlayerData p = Read(Veteran());
    EXPECT_THAT((std::array{p.dailyAdsWatched, p.dailyGemAdsWatched, p.dailyAdTVAdsWatched, p.vaeAdSlotsUnlocked,
                            p.vaeOrderAdSlotsUnlocked, p.dailyPvpRewards, p.jetRaceDailyRunsCount, p.jetRaceRunsCount,
                            p.bestSetDailyVotesCount, p.bestSetTotalVotesCount}),
                ElementsAre(129, 2, 3, 4, 5, 6, 9, 300, 24, 61));
    EXPECT_EQ(p.bestSetLastVoteTimeTicks, Day(-6));
    EXPECT_THAT(p.worldLoadArgs, ElementsAre(2));
    EXPECT_TRUE(p.IsPlayerCompetingInAFishingTournament() && p.GetFishingTournamentClaimPending());
    EXPECT_FALSE(p.CanStartNextPetsAdventure());
    ASSERT_TRUE(p.myBestSetEntry);
    const BestSetEntryData& entry = *p.myBestSetEntry;
    EXPECT_EQ(std::tuple(entry.name, entry.id, entry.clanTag, entry.bodyExpression, entry.entryTicks),
              std::tuple("ANNA", "a1", "MOL", AnimationNames::Wave, Day(-6)));
    EXPECT_THAT(entry.wornItems, ElementsAre(WeaponPickAxe));
    EXPECT_EQ(As<PickaxeInventoryData>(entry.itemData.at(0))->durability, 4321);

    EXPECT_THAT(p.instructionState.instructionStates, ElementsAre(1, 0, 0, 1, 1, 1, 1, 1, 1, 1));
    EXPECT_EQ(p.achievementState.GetAchievementAmount(Achievement::Smasher), 30'000);
    EXPECT_TRUE(p.achievementState.CanClaimReward(Achievement::Smasher, 2));
    EXPECT_EQ(p.currentQuests.size(), 1u);
    EXPECT_EQ(p.GetCurrentQuestPhase("Leprechaun1"), 1);
    EXPECT_EQ(p.dailyQuests[0].nextTimeSlotIsAvailable, At(1));
    ASSERT_TRUE(!p.dailyQuests[0].currentQuest && p.dailyQuests[1].currentQuest);
    EXPECT_EQ(p.dailyQuests[1].currentQuest->Step()->currentAmount, 12);
    EXPECT_EQ(p.clanQuestsPersonal[1].nextTimeSlotIsAvailable, At(2));
    EXPECT_TRUE(p.clanQuestsPersonal[2].currentQuest && p.GetTutorialQuest("Tutorial11"));
}

TEST_P(KeptPlayer, ReadsOffersAndSeenVersions) {
    VendorCatalogs::catalogs[VendorNPCCatalog::SuperHeroVendorCatalog].version = 7;  // the others aren't remembered
    PlayerData p = Read(Veteran());
    EXPECT_EQ(std::pair(p.limitedOffersAvailable.size(), p.limitedOffersUsed.size()), std::pair(2ul, 1ul));
    EXPECT_EQ(p.limitedOffersAvailable.at(0).endTime, At(5));
    EXPECT_TRUE(p.IsLimitedTimeOfferAvailable(LimitedOfferType::SantasSleighBundle));
    EXPECT_FALSE(p.IsLimitedTimeOfferAvailable(LimitedOfferType::VIPPack));
    EXPECT_TRUE(p.HasPlayerAlreadyBoughtOneTimeItem("Kit") && p.starterOffersPending);
    EXPECT_TRUE(p.CanPlayerBuyFTUESoldItemID(FTUESoldItemID::FishingKit));
    EXPECT_FALSE(p.CanPlayerBuyFTUESoldItemID(FTUESoldItemID::MiningPickaxe));
    EXPECT_TRUE(p.HasUnlockedRecipe(BlockType(33)));
    EXPECT_EQ(p.GetCurrentGenericVersion(GenericVersionType::News), 4);
    EXPECT_THAT(p.vendorVersions, ElementsAre(std::pair(VendorNPCCatalog::SuperHeroVendorCatalog, 7)));
    EXPECT_EQ(p.GetCurrentInfoNPCVersion(InfoType::Help), 8);
}

TEST_F(PlayerDocument, IsRefusedIfAValueIsMissingOrInvalid) {
    const Entries faults = {
        {"gems", "many"},
        {"inv", Binary(Bytes(8))},
        {"famName", Document({})},
        {"isFamMaxLvl", 1},
        {"accountAge", std::int64_t(-1)},
        {"nCG", std::int64_t(3'155'378'976'000'000'000)},
        {"dailyQuestNextAvailListKey", List({std::int64_t(-1)})},
        {"questListCountKey", 1},
        {"invData", Document({{"0", Document({{"inventoryBlockType", 53}, {"durability", true}})}})},
        {"limitedOffersKey", Document({{"Count", 1}, {"L0", 5}})}};
    for (const auto& fault : faults) EXPECT_THROW(NewcomerWith({fault}), BSONError) << fault.first;
    for (const char* key : {"gems", "slots", "inv"}) {
        Entries entries = Newcomer();
        std::erase_if(entries, [&](const auto& entry) { return entry.first == key; });
        EXPECT_THROW(Read(entries), BSONError) << key;
    }
}

TEST_F(PlayerDocument, SomeInvalidValuesAreIgnored) {
    const PlayerData p = NewcomerWith({{"playerAdminStatusKey", std::int64_t(2)},
                                       {"nCG", 5},
                                       {"pT", 1},
                                       {"cID", std::int64_t(5)},
                                       {"aPk2", 1},
                                       {"invData", 1},
                                       {"mBS", 1},
                                       {"LW", Day(-1)},
                                       {"cameraZoomLevel", 7},
                                       {"BTv", 3},
                                       {"aIP", true},
                                       {"pCosT", 1},
                                       {"pCosET", Day(1)},
                                       {"bf", 2304},
                                       {"bfE", Day(1)},
                                       {"fE", DayInSeconds(-1)},
                                       {"fR", std::int64_t(2)},
                                       {"skin", 20}});
    EXPECT_FALSE(p.IsStaff() || p.isTrustedPlayer || p.adminIsIgnoringPortals || p.myBestSetEntry);
    EXPECT_THAT((std::array<std::int64_t, 6>{p.nextClanGemBonusGiveAwayClaimTime.ticks, p.clanId, p.playerBuffType,
                                             p.worldTimeLimitEndTimestamp.ticks, p.bestSetTotalVotesCount,
                                             p.currentFishingCupRules}),
                testing::Each(0));
    EXPECT_EQ(p.cameraZoomLevel, CameraZoomLevel::Far);
    EXPECT_EQ(p.skinColorIndex, 7);  // no worn item gives this colour
}

TEST_F(PlayerDocument, InvalidLooksAreReplaced) {
    const Entries strange = {{"spots", List({0, 99'999, -1})},
                             {"gender", 2},
                             {"pCosT", 9},
                             {"fam", -4},
                             {"skin", 1000},
                             {"faceAnim", -1},
                             {"cZV", std::nan("")},
                             {"faceExpressionListIDKey", List({9, 5000})}};
    const PlayerData other = Read(strange, true), own = NewcomerWith(strange);
    EXPECT_EQ(other.hotSpotsBlockTypes, PlayerData::DefaultLook());
    EXPECT_EQ(std::tuple(other.gender, other.playerCostumeType, other.familiarBlockType, other.skinColorIndex,
                         other.defaultFaceAnimationIndex),
              std::tuple(Gender::Male, PlayerCostumeType::None, None, 7, 1));
    EXPECT_EQ(own.cameraZoomValue, PlayerData().cameraZoomValue);
    EXPECT_EQ(NewcomerWith({}).expressionSelectedList.size(), 10u);
    ASSERT_EQ(own.expressionSelectedList.size(), 2u);  // the unknown one was replaced by a known one
    EXPECT_EQ(own.expressionSelectedList[0], 9);
    EXPECT_TRUE(ConfigData::FindFacialExpression(AnimationNames(own.expressionSelectedList[1])));

    PlayerData tooMany;
    tooMany.SetHotSpotsViaIntList(std::vector<std::int32_t>(50, int(HatCapBlue)));
    EXPECT_EQ(tooMany.hotSpotsBlockTypes[Slot::Hat], HatCapBlue);

    const PlayerFaceData face(Bytes{1, 0xE8, 0x03, 11, 0, 0, 0, 0, 0, 38, 0, 0, 0, 0xFF});
    EXPECT_EQ(std::tuple(face.gender, face.skinColorIndex, face.defaultFaceAnimationIndex),
              std::tuple(Gender::Female, 7, 11));
    EXPECT_EQ(face.hotSpotsBlockTypes[Slot::Face], BasicFace);
}

TEST_F(PlayerDocument, ABrokenInventoryKeepsWhatWasReadBefore) {
    PlayerData p;
    p.InitInventoryFromBinary(Bytes(5));
    EXPECT_EQ(p.inventory.Count(), 0);
    EXPECT_THROW(p.InitInventoryFromBinary(Join({Stack(1, 3), Stack(1, 9), {1, 2}})), BSONError);
    EXPECT_EQ(p.GetCount(soil), 9);
}

TEST_F(PlayerDocument, AnItemHasARecordUnlessItIsASeed) {
    const Value record = Document({{"inventoryBlockType", 4347}, {"level", 3}});
    const Bytes bare = Document({{"ik", 0x0A0010FB}, {"amount", 1}}).bytes;
    const auto recordIn = [](const Bytes& bytes) {
        return PlayerData::GetInventoryKeyAndAmountFromBSONBinary(bytes).record;
    };
    EXPECT_FALSE(recordIn(Document({{"ik", 0x020010FB}, {"amount", 1}, {"invData", record}}).bytes));
    EXPECT_FALSE(recordIn(bare));

    PlayerData p;
    p.AddItemFromBSONBinary(bare);
    EXPECT_EQ(p.GetFamiliarData(FamiliarKite1A)->level, 1);
    p.RemoveItemFromBSONBinary(Document({{"ik", 0x0A0010FB}, {"amount", 1}, {"invData", 5}}).bytes);
    EXPECT_FALSE(p.GetFamiliarData(FamiliarKite1A));
    p.AddItemFromBSONBinary(Document({{"ik", 0x0A0010FB}, {"amount", 1}, {"invData", record}}).bytes);
    EXPECT_EQ(p.GetFamiliarData(FamiliarKite1A)->level, 3);
}

// The order doesn't matter.
void ExpectSame(const BSONObject& a, const BSONObject& b) {
    EXPECT_EQ(a.Count(), b.Count());
    for (const std::string& key : b.Keys()) {
        ASSERT_TRUE(a.ContainsKey(key)) << key;
        if (b[key].valueType() == BSONValue::ValueType::Object) {
            ExpectSame(a[key].objectValue(), b[key].objectValue());
            continue;
        }
        BSONObject left, right;
        left.Set(key, a[key]), right.Set(key, b[key]);
        EXPECT_EQ(SimpleBSON::Dump(left), SimpleBSON::Dump(right)) << key;
    }
}
TEST_F(PlayerDocument, IsWrittenWithEveryKeyThatIsRead) {
    const BSONObject written = Read(Veteran()).GetAsBSON();
    for (const auto& [key, value] : Veteran()) EXPECT_TRUE(written.ContainsKey(key)) << key;
    const PlayerData again(SimpleBSON::Dump(written).value());
    ExpectSame(again.GetAsBSON(), written);
}

// The server gets back exactly what it sent: the same keys and types, in the same order.
TEST_F(PlayerDocument, RecordsOfItemsAreWrittenAsTheyWereRead) {
    const std::tuple<const char*, int, Entries> cases[] = {
        {"FamiliarBat1AInventoryData",
         2368,
         {{"name", "Echo"}, {"isNameChanged", true}, {"dateOfBirthTicks", Day(-1)}, {"level", 2}, {"foodEaten", 8}}},
        {"TrophyFishCarpInventoryData", 2496, {{"playerName", "ANNA"}, {"playerID", "a1"}}},
        {"BestSetTrophyInventoryData", 4503, {{"winnerName", "ANNA"}, {"awardedTicks", Day(-1)}}},
        {"CardSeasonsTrophyThirdInventoryData", 4754, {{"winnerName", "BEN"}, {"awardedTicks", Day(-2)}}},
        {"WotwTrophyInventoryData", 1370, {{"worldname", "MEADOW"}, {"winnername", "ANNA"}, {"awardedticks", Day(-1)}}},
        {"ConsumableMessageBottleNoteInventoryData",
         2696,
         {{"creationTicks", Day(-1)},
          {"senderId", "a1"},
          {"sendername", "ANNA"},
          {"worldname", "SEA"},
          {"topic", "Hello"},
          {"message", "Anybody?"}}},
        {"WeaponPickaxeEpicInventoryData", 4093, {{"durability", 12'000}}}};
    for (const auto& [name, type, fields] : cases) {
        const Bytes bytes = Document(With({{"inventoryClass", name}, {"inventoryBlockType", type}}, fields)).bytes;
        const InventoryRecord record = InventoryDataFactory::SpawnFromBSON(SimpleBSON::Load(bytes));
        ASSERT_TRUE(record) << name;
        EXPECT_EQ(SimpleBSON::Dump(record->GetAsBSON()), bytes) << name;
        EXPECT_FALSE(*record == *InventoryDataFactory::SpawnDataClassForEnum(BlockType(type))) << name;
    }
    EXPECT_EQ(As<PickaxeInventoryData>(InventoryDataFactory::SpawnDataClassForEnum(WeaponPickaxeFlimsy))->durability,
              5500);
    const BSONObject pet = InventoryDataFactory::SpawnDataClassForEnum(PetCat)->GetAsBSON();
    EXPECT_EQ(std::tuple(pet.Count(), pet["health"].doubleValue(), pet["adventureRandomizePrizeSeed"].int32Value()),
              std::tuple(34, 80.0, -1));
    const Bytes nameOnly = Document({{"inventoryClass", "familiarkite1ainventorydata"}}).bytes;
    EXPECT_EQ(InventoryItemBase::GetBlockTypeViaClassNameInBSON(SimpleBSON::Load(nameOnly)), FamiliarKite1A);
}

TEST_F(PlayerDocument, TheBankTellsARefusalFromInvalidContents) {
    const Bytes pickaxe = Document({{"inventoryBlockType", 53}, {"durability", 7}}).bytes;
    const Value both = List({1, 40, 99, 0x05000035, 1, int(pickaxe.size())});
    const std::tuple<Entries, std::size_t, bool> cases[] = {{{{"BankI", both}, {"BankD", Binary(pickaxe)}}, 2, true},
                                                            {{{"BankI", both}}, 0, false},
                                                            {{{"BankI", both}, {"BankD", Binary({1, 2, 3})}}, 0, false},
                                                            {{{"BankI", List({1, 40, 0, 2, 3})}}, 0, false},
                                                            {{{"ER", "Closed"}}, 0, true}};
    for (const auto& [reply, count, isSound] : cases) {
        bool success = !isSound;
        const auto items = BankItemData::ParseRawValueArrayFromBSON(SimpleBSON::Load(Document(reply).bytes), success);
        EXPECT_EQ(success, isSound);
        ASSERT_EQ(items ? items->size() : 0, count);
        if (!items) continue;
        EXPECT_EQ(As<PickaxeInventoryData>(items->back().dataClass)->durability, 7);
    }
}
