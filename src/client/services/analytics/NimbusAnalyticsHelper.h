// Events for the engine's analytics service, with one function for each kind. They also inform the other services, so
// that a feature makes only one call.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "model/player/InventoryKey.h"
#include "model/player/PlayerPresenter.h"

struct CollectionCardData;
struct RequiredIngredient;
struct RequiredItem;
enum class Achievement : std::int32_t;
enum class AdType : std::int32_t;
enum class AIPetType : std::int32_t;
enum class CardBacks : std::int32_t;
enum class CardLeagues : std::int32_t;
enum class CardPackType : std::int32_t;
enum class ClanFaction : std::int32_t;
enum class DailyBonusRollId : std::uint8_t;
enum class FishingTournamentType : std::int32_t;
enum class Gender : std::int32_t;
enum class HardReconnectReason : std::int32_t;
enum class MultiplayerMinigameType : std::int32_t;
enum class PlayerRanks : std::int32_t;
enum class VendorNPCCatalog : std::int32_t;
enum class WorldType : std::int32_t;

namespace NimbusAnalyticsHelper {
// --- Start, account and worlds
void TrackAppLaunch();
void TrackPlayerData();
void TrackLifeCycle(int daysSinceAccountCreation);
void TrackLanguageSetting(int languageSelection, bool showLoungeWorldInMainMenu);
void TrackNewInstall(int memoryInMegabytes);
void TrackOldUser();                  // a known player has logged in on this device; reported only the first time
void TrackVantoraStationFirstTime();  // "FirstTime": can be called every time, but only the first one is reported
void TrackGoSomewhereFromVantoraStationFirstTimeHelper(const std::string& target);
void TrackGoIntoDynamicWorld(WorldType type);
void TrackGoIntoWorldLockNormalWorld();
void TrackGoIntoSmallLockNormalWorld();
void TrackGoIntoEmptyNormalWorld();
void TrackAutoKickReason(HardReconnectReason reason, int reasonParam);  // -1: without a number
void TrackAutoKickWorldKickReason(int reasonParam);
void TrackPacketError(const std::string& error);

// --- Quests, achievements, clans and pets
void TrackAchievementClaimed(Achievement achievement, int level);
void TrackTutorialQuestCompleted(std::string_view id);
void TrackQuestCompleted(std::string_view questGiver);
void TrackDailyQuestCompleted(std::string_view name);
void TrackDailyQuestDiscarded(std::string_view name);
void TrackClanQuestPersonalCompleted(std::string_view name);
void TrackClanQuestPersonalDiscarded(std::string_view name);
void TrackClanCreate(ClanFaction faction);
void TrackClanTerminate();
void TrackClanJoin(int clanLevel);
void TrackPetCreate(AIPetType type, Gender gender);

// --- Trading and selling
// An empty slot of a trade counts as the none key.
void TrackTrade(std::string_view action, const std::vector<InventoryKey>& newItems = {},
                const std::vector<InventoryKey>& tradedItems = {}, int addedRedidores = 0, int givenRedidores = 0);
void TrackAuctionHouse(std::string_view action);
void TrackRecycler(std::string_view action);  // "RecycleItem", "ClaimPrize"

// --- Shop, vendors and machines
void TrackItemPackBought(std::string_view category, std::string_view pack, int price);
void TrackRediDorePackBought(std::string_view pack, int price);
// What one amount costs; the second price may be left out.
struct VendorPrice {
    int price = 0;
    std::string currency;
    int secondPrice = 0;
    std::string secondCurrency;
};
void TrackVendorSoldItemBought(VendorNPCCatalog catalog, InventoryKey item, int amount, const VendorPrice& price);
void TrackAltarItemCraft(VendorNPCCatalog catalog, InventoryKey item, int amount, const VendorPrice& price);
void TrackVendorSoldCurrencyBought(VendorNPCCatalog catalog, Currency currency, int amount, const VendorPrice& price);
void TrackWishingWellRoll(int prize);
void TrackPotionCraft(BlockType potion, const std::vector<RequiredItem>& requirements);
void TrackFAMFoodCraft(BlockType food, const std::vector<RequiredItem>& requirements);
void TrackFAMFoodBuy(BlockType food, int gemsCharged);
void TrackColorOMatCraft(BlockType item, int amount, int gemsCharged);
void TrackColorOMatSkip(BlockType item, int amount, int gemsCharged);
void TrackStartDailyBonusRegularRoll();
void TrackStartDailyBonusVIPRoll();
void TrackDailyBonusRegularRoll(DailyBonusRollId roll, int amount, bool isBonus);  // isBonus: for a video
void TrackDailyBonusVIPRoll(DailyBonusRollId roll, int amount);
// A purchase for real money. Fields that the store doesn't know stay empty. A purchase that the player has cancelled
// isn't reported.
struct StoreProduct {
    std::string type, payout, id, localizedPrice, storeSpecificId;
};
void TrackPurchaseFailed(const StoreProduct* product, std::string_view reason);
void TrackPurchaseFailedByServer(std::string_view failType);  // "fail1" to "fail3"

// --- Fishing
void StartWaitFishing();  // the bait is in the water
void EndWaitFishing();    // a fish strikes
void TrackFishingEnd(bool success, BlockType fish);
void TrackFishCaught(FishingTournamentType cup, bool validForTournament, BlockType rod);
void TrackFishingRodUpgrade(BlockType result);
void TrackFishingRecycler(BlockType fish, int gemsClaimed);
void TrackFishingTournamentEntry(FishingTournamentType cup);
void TrackFishingTournamentReEntry(FishingTournamentType cup);

// --- Gear and mounts. Without ingredients they were made for gems alone.
void TrackFishingGearCraft(BlockType gear, int amount, const std::vector<RequiredIngredient>& ingredients, int gems);
void TrackMiningGearCraft(BlockType gear, int amount, const std::vector<RequiredIngredient>& ingredients, int gems);
void TrackFlyingMountCraft(BlockType mount, int amount, const std::vector<RequiredIngredient>& ingredients, int gems);

// --- Mining
void TrackMiningStart(int level);  // from 0, here and below
void TrackMiningEnd(const PlayerPresenter::MineRun& run);
void TrackMiningPickaxeUpgrade(BlockType result);
void TrackMiningPickaxeRepairing(BlockType pickaxe);
void TrackMiningRecycler(BlockType gemstone, int gemsClaimed);

// --- Runs in special worlds. A call for an end reports the success or failure first, and then the end.
void TrackNetherStart();
void TrackNetherEnd(bool survivedToEnd, int totalGems, int gemsFromNetherCrystals);
void TrackDeepNetherStart();
void TrackDeepNetherEnd(bool survivedToEnd, int killedEnemiesPercentage);
void TrackSecretBaseLaboratoryStart();
void TrackSecretBaseLaboratoryEnd(bool survivedToEnd, int giftBoxes);
void SetHalloweenTowerStartPaymentMethod(std::string_view method);  // the quest giver's choice; "NONE": gems
void TrackHalloweenTowerStart();
void TrackHalloweenTowerEnd(bool survivedToEnd, int percentage, int giftBoxes);
void TrackJetRaceStart(bool wasPractice, bool rental, int raceNumber);
void TrackJetRaceEnd(bool wasPractice, bool rental, int raceNumber, bool survivedToEnd, int percentage, int crests);
void TrackButterflyCaptured(BlockType butterfly, ItemRollValuation rarity);
// `type` is the name of the enemy or block that killed the player.
void TrackPlayerDyingInNether(const std::string& type);
void TrackPlayerDyingInDeepNether(const std::string& type);
void TrackPlayerDyingInSecretBaseLaboratory(const std::string& type);
void TrackPlayerDyingInMining(const std::string& type);
void TrackPlayerDyingInHalloweenTower(const std::string& type);

// --- Card game
void TrackCardGameOpenCardPack(CardPackType pack);
void TrackCardGameUnlockCardBack(CardBacks back);
void TrackCardGameDustCard(const CollectionCardData& card, int dust);
void TrackCardGameCraftCard(const CollectionCardData& card, int dust);
void TrackCardGamePVPStart(MultiplayerMinigameType game, bool playerStarts);
void TrackCardGamePVPEnd(MultiplayerMinigameType game, std::string_view exitReason, bool playerWon);
void TrackCardGamePVPRematch(MultiplayerMinigameType game, std::string_view rematch);  // "requested", "accepted"
void TrackCardGameTournamentStart(MultiplayerMinigameType game, bool playerStarts, CardLeagues league, PlayerRanks rank,
                                  int streak);
void TrackCardGameTournamentEnd(MultiplayerMinigameType game, std::string_view exitReason, bool playerWon,
                                CardLeagues league, PlayerRanks rank, int gamePoints, int streak);
void TrackCardGameTournamentLeft(MultiplayerMinigameType game, int streak);

// --- Rewarded videos
void TrackShowRewardedAdsRequest(AdType type, bool isReady);
void TrackAdsShowResult(std::string_view result);
}  // namespace NimbusAnalyticsHelper
