// Events for the second analytics service, with one function for each kind. If NimbusAnalyticsHelper has the same one,
// call that, which passes the event on.
#pragma once
#include <cstdint>
#include <string_view>
#include <utility>
#include <vector>

#include "client/services/analytics/Analytics.h"
#include "engine/scene/Component.h"
#include "model/player/PlayerPresenter.h"

struct AchievementReward;
struct CollectableData;
struct CollectionCardData;
struct InventoryKey;
enum class Achievement : std::int32_t;
enum class AdType : std::int32_t;
enum class CardBacks : std::int32_t;
enum class CardLeagues : std::int32_t;
enum class CardPackType : std::int32_t;
enum class DailyBonusRollId : std::uint8_t;
enum class FishingTournamentType : std::int32_t;
enum class ItemRollValuation : std::int32_t;
enum class MultiplayerMinigameType : std::int32_t;
enum class NetherWorldEntryPoint : std::int32_t;
enum class PerksType : std::int32_t;
enum class PlayerRanks : std::int32_t;
enum class RewardType : std::int32_t;

class MetriskAnalytics : public Component {
public:
    // --- The service itself
    void Start() override;
    void OnDestroy() override;  // reports what the sums still hold
    static void TrackPause();   // the same
    static void TrackAppLaunch();
    static void SetPlayer(const std::string& id, int level);  // called after the login

    // --- Gems and rewards. Gems gained, spent and picked up in worlds are added up, and reported by the thousand.
    static void TrackCurrencyGems(bool added, int amount);
    static void TrackAddGems(std::string_view source, int amount);
    static void TrackGemClaim(std::string_view source, int amount);
    static void TrackXmasCalendarClaimed(int gems);  // 0: an item or byte coins
    static void TrackRecyclerNPC(std::string_view kind, int gemsClaimed);
    static void TrackWishingWellRoll(int prize);
    static void TrackDailyRoll(std::string_view wheel, std::string_view type, DailyBonusRollId reward, int amount);
    static void TrackLimitedOfferShown(LimitedOfferType offer);
    static void TrackLevelUp(int level, int gems, int byteCoins);
    static void TrackInAppPurchase(std::string_view paymentId, std::string_view purchaseType, int amount, int price,
                                   std::string_view currency);
    static void TrackInAppPurchase(std::string_view paymentId, std::string_view purchaseType, int amount,
                                   Analytics::Amounts prices);
    static void TrackRealPayment(std::string_view paymentId, float price, std::string_view product,
                                 std::string_view isoCurrencyCode);

    // --- Items, recipes and locks
    static void TrackTrade(std::string_view action, const std::vector<InventoryKey>& newItems,
                           const std::vector<InventoryKey>& tradedItems, int addedRedidores, int givenRedidores);
    static void TrackItemsCombined(InventoryKey combined, InventoryKey result);
    static void TrackLockCompress(std::string_view action, InventoryKey source, InventoryKey result);
    static void TrackAltarCraft(std::string_view altar, BlockType item);
    static void TrackRecipeUnlocked(InventoryKey recipe, std::string_view tier, ItemRollValuation rarity,
                                    int complexity, int xpGained);
    static void TrackTreasureChest(BlockType chest, std::string_view method, BlockType reward);

    // --- Runs and minigames
    static void TrackSpiritCollected(WorldRandomEventType event);
    static void TrackHalloweenTowerStart(std::string_view accessMethod);
    static void TrackHalloweenTowerEnd(bool survivedToEnd, int percentage, int giftBoxes);
    static void TrackJetRaceStart(bool wasPractice, bool rental, int raceNumber);
    static void TrackJetRaceEnd(bool wasPractice, bool rental, int raceNumber, bool survivedToEnd, int percentage,
                                int crests);
    static void TrackJetRaceMysteryChest(std::string_view rewardLevel, RewardType reward, int amount,
                                         const CollectableData* item);
    static void TrackWheelOfFortune(std::string_view rewardLevel, RewardType reward, int amount,
                                    const CollectableData* item);
    static void TrackNetherStart(NetherWorldEntryPoint entry);
    struct NetherRun {
        int deaths = 0, kills = 0, keysFoundByPlayer = 0, netherCrystalsCollected = 0;
        int xpGained = 0, gemsGained = 0, teamSize = 0;
    };
    static void TrackNetherEnd(std::string_view method, const NetherRun& run);  // "death", "exitingThroughDoor"
    static void TrackDeepNetherStart();
    static void TrackDeepNetherEnd(std::string_view method, int kills, int xpGained);  // "exitingThroughPortal"
    static void TrackSecretBaseLaboratoryStart(std::string_view worldLeft, bool wasDynamic);
    struct LaboratoryRun {
        int deaths = 0, kills = 0, teamSize = 0, roomReached = 0, xpGained = 0;
    };
    static void TrackSecretBaseLaboratoryEnd(std::string_view method, const LaboratoryRun& run);  // "death", "success"
    static void TrackMiningStart(int level);
    static void TrackMiningEnd(const PlayerPresenter::MineRun& run);
    static void TrackFishingTournamentEntry(FishingTournamentType cup);
    static void TrackFishingTournamentReEntry(FishingTournamentType cup);
    static void TrackFishCaughtInCup(FishingTournamentType cup, bool validForTournament);
    static void TrackPetAdventureClaimPrizes(const std::vector<std::pair<BlockType, int>>& prizes, int extraItems);
    static void TrackButterfly(std::string_view action, BlockType butterfly, ItemRollValuation rarity, int phase = -1);

    // --- Card game
    static void TrackCardGameOpenCardPack(CardPackType pack);
    static void TrackCardGameUnlockCardBack(CardBacks back);
    static void TrackCardGameDustCard(const CollectionCardData& card, int dust);
    static void TrackCardGameCraftCard(const CollectionCardData& card, int dust);
    static void TrackCardGamePVPStart(MultiplayerMinigameType game, bool playerStarts);
    static void TrackCardGamePVPEnd(MultiplayerMinigameType game, std::string_view exitReason, bool playerWon);
    static void TrackCardGamePVPRematch(MultiplayerMinigameType game, std::string_view rematch);
    static void TrackCardGameTournamentStart(MultiplayerMinigameType game, bool playerStarts, CardLeagues league,
                                             PlayerRanks rank, int streak);
    static void TrackCardGameTournamentEnd(MultiplayerMinigameType game, std::string_view exitReason, bool playerWon,
                                           CardLeagues league, PlayerRanks rank, int gamePoints, int streak);
    static void TrackCardGameTournamentLeft(MultiplayerMinigameType game, int streak);
    static void TrackCardGameDeckEdit(std::string_view deckType);  // "BuildDeckBasic", "BuildDeckAdvanced"
    static void TrackCardGameSearchingOpponent(CardLeagues league);
    static void TrackCardGameCancelSearchingOpponent(CardLeagues league);
    static void TrackCardGameTournamentClaimPrizes(const std::vector<CollectableData>& rewards);
    static void TrackCardGameTournamentLeagueChange(CardLeagues from, CardLeagues to);

    // --- Clans, the outfit contest, quests and achievements
    static void TrackClanDonate(int gems, int clanLevel);
    static void TrackClanReputationLevelUP(int gems, int reputationLevel);
    static void TrackClanJoin(int clanLevel);
    static void TrackClanLeave(std::string_view method);                              // "left", "kicked"
    static void TrackBestSetSubmit(std::string_view method, std::string_view theme);  // "entry", "update"
    static void TrackBestSetVote();
    static void TrackTutorialQuestCompleted(const DailyQuest& quest);
    static void TrackDailyQuests(std::string_view action, const DailyQuest& quest);  // "completed", "discarded"
    static void TrackClanQuests(std::string_view action, const DailyQuest& quest);
    static void TrackQuest(std::string_view questGiver, int phase, std::string_view action, int xpGained,
                           int gemsGained);  // "completed", "phaseEnded"
    static void TrackAchievement(std::string_view action, Achievement achievement, int stars,
                                 const AchievementReward& reward);  // "completion", "rewardCollected"

    // --- Machines, potions and perks
    static void TrackPotion(std::string_view action, BlockType potion, int gems);  // "craft", "skip", "use"
    static void TrackColorOMat(std::string_view action, BlockType item, int gems);
    static void TrackFAMFood(std::string_view action, BlockType food, int gems);        // "craft", "skip", "buy"
    static void TrackFAMEvolve(std::string_view action, BlockType familiar, int gems);  // "start", "skip"
    static void TrackPlayerPerks(std::string_view action, int slot, int slots, PerksType perk);  // "add", "remove"

    // --- Worlds, friends, settings and first steps
    static void TrackWorldCreated();
    static void TrackLeaveVantoraStation();
    static void TrackWorldWarp(std::string_view method);
    static void TrackWorldFavorite(std::string_view action);  // "add", "remove"
    static void TrackRateWorld(std::string_view worldName);
    // "sendRequest", "acceptRequest", "declineRequest", "removeFriend"
    static void TrackFriends(std::string_view action);
    static void TrackSettingsChange(std::string_view name, std::string_view value);
    static void TrackLanguageChange(int languageSelection, bool atWelcomeScene);
    static void TrackFTUEButtonChoice(std::string_view screen, std::string_view choice);  // while a first offer is open
    static void TrackNewPlayer(bool isNewInstall);
    static void TrackPlayerChangesName();
    static void TrackPlayerSetEmail(std::string_view action = "set");  // or "confirmed"; each is reported once

    // --- Rewarded videos
    static void TrackShowRewardedAdsRequest(AdType type, bool isReady);
    static void TrackAdsShowResult(std::string_view result);

    static void TrackPopupShown(std::string_view) {}  // isn't reported
};
