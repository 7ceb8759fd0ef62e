// A hostile player document may be refused, but a record made from one must withstand whatever the game does with it.
#include <cstdlib>

#include "fuzz/Mutator.h"
#include "model/bson/SimpleBSON.h"
#include "model/config/csv/Tables.h"
#include "model/data/DailyQuest.h"
#include "model/player/PlayerData.h"
#include "tests/support/PlayerDocuments.h"

namespace {
void Show(const PlayerData& player) {
    for (const BlockType worn : player.hotSpotsBlockTypes)
        if (!IsBlockType(int(worn))) std::abort();
    player.GetPlayerWearWearablesAndWeaponInventoryDatas();
    player.GetSwimmingSpeedMultiplier();
    player.GetSpeechBubbleVisualLookType();
    player.GetPlayerAgeInClanInDays();
    player.GetActiveVIPDays();
    player.IsClanMemberLevelUpAvailable();
}

void UseItems(PlayerData& player) {
    player.HasValidMiningPickaxe();
    player.DoesPlayerInventoryAllowFishing(player.GetBeltItem());
    for (const InventoryKey key : player.GetInventoryAsOrderedByInventoryItemType()) {
        if (const InventoryRecord record = player.GetInventoryData(key)) SimpleBSON::Dump(record->GetAsBSON());
        player.CanPlayerPick(key, 1);
        player.DecreaseItemDurability(key, 5);
        player.AddItemToInventory(key, player.HowMuchCanPlayerPick(key));
        player.RemoveItemsFromInventory(key, 999);
    }
    player.ValidateWornItems();
    player.RemoveGems(10);
    player.AddRediDores(10);
    player.IncreaseVipTime(1);
    player.AddStatistics(StatisticsKey::Blocks_Destroyed, 1);
}

void MakeProgress(PlayerData& player) {
    player.GiveExperience(1000);
    player.ClaimLevelUpReward();
    player.ActivatePerk(PerksType::Healthy, true);
    player.ActivatePerk(PerksType::Kamikaze, true, 1);
    player.IsQuestNotificationNeeded();
    for (int slot = 0; slot < 3; slot++) {
        player.SetQuestStatus(slot, 0, 1000);
        if (const auto& quest = player.dailyQuests[std::size_t(slot)].currentQuest)
            quest->CompleteAndClaimPrize(player, nullptr);
    }
    player.CompleteTutorialQuest("tutorial");
    player.StartQuestNextPhase("Leprechaun1");
    for (int i = 0; i < AchievementState::count; i++)
        player.achievementState.GetAmountRequirementForNextLevel(Achievement(i));
    player.StartNewJetRace();
    player.AddBestSetVoteCast();
    player.IsPlayerCompetingInAFishingTournament();
    player.GetFishingTournamentEntryEndTimeSpan();
    player.GetLimitedOfferReminder();
    player.IsAnyInfoNPCVersionNotificationRequired();
    player.SetClanID(0);
    player.GetBodyExpressionList();
}

void PlayCards(PlayerData& player) {
    const CollectionCardData card{CardVariant::None, 1, Card(11)};
    player.ValidateAllDecks();
    player.CreateCollectionCard(card, 1);
    player.AddCardToDeck(card, CardDeckType::Advanced);
    player.DustCollectionCard(card, 1);
    player.AdjustCardSeasonRating(30);
    player.CardSeasonGameWon();
}
}  // namespace

BSONObject FirstDocument() { return SimpleBSON::Load(HandWritten::Document(HandWritten::Veteran()).bytes); }

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    ConfigData::InitConfigData();
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    std::optional<PlayerData> other, own;
    try {
        other.emplace(std::span(data, size), true);
        own.emplace(std::span(data, size), false);
    } catch (const BSONError&) {
    }
    if (other) Show(*other);
    if (!own) return 0;
    Show(*own);
    UseItems(*own);
    MakeProgress(*own);
    PlayCards(*own);
    return 0;
}
