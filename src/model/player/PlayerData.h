// The model of one player. The local player's record is read from the server's player document and kept for the whole
// session. Records of others only contain their look, clan and levels; avatars without a document have an empty one.
//
// Fields are read and written directly; there are functions only where a rule must be kept. State is grouped by topic,
// and so are the sources: HeldItems, Currencies, WornItems, Health, Experience, Clan, PerkData, Expressions,
// StaffModes, Activities, Quests, Tutorial, Offers, SeenVersions, Cards, CardSeasons.
#pragma once
#include <array>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "base/Object.h"
#include "base/Signal.h"
#include "base/Time.h"
#include "model/bson/BSONValue.h"
#include "model/player/AchievementState.h"
#include "model/player/CollectionCardData.h"
#include "model/player/HotSpots.h"
#include "model/player/InstructionEventState.h"
#include "model/player/Inventory.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/LimitedOffer.h"
#include "model/player/PerkData.h"
#include "model/player/PlayerEnums.h"
#include "model/player/Quest.h"
#include "model/world/WorldEnums.h"

struct BestSetEntryData;
struct CollectableData;
class BSONFields;
class DailyQuest;
class FamiliarInventoryData;
struct IMannequin;
class PetInventoryData;
class PickaxeInventoryData;
struct PotionData;
class WorldClientSpecialData;
enum class CardPackType : std::int32_t;
enum class FishingTournamentType : std::int32_t;
enum class ForcedTutorialStep : std::int32_t;
enum class InfoType : std::int32_t;
enum class SpeechBubbleVisualLookType : std::int32_t;
enum class VendorNPCCatalog : std::int32_t;

struct PlayerProfileState {
    std::string playerId;
    Gender gender = Gender::Male;
    std::int16_t countryCode = 999;
    DateTime accountAge;  // when the account was created
    DateTime vipEndTime;
    std::int32_t nameChangeCounter = 0;
    bool showOnlineStatus = true, showLocation = true;  // to friends
    bool optedToTerms = true;
    bool isPlayerBanned = false;
    DateTime banEndDate;
    std::string banUniversalReason, banState, reasonForWarning;
    std::vector<std::string> favoriteWorldList;
    std::array<std::int32_t, std::size_t(StatisticsKey::LAST_VALUE) + 1> statisticsList{};
};

struct PlayerInWorldState {
    WorldType currentWorldType = WorldType::Default;
    CameraZoomLevel cameraZoomLevel = CameraZoomLevel::Far;
    float cameraZoomValue;
    DateTime timeWhenPlayerCanDoNextPlaceBlock, timeWhenPlayerCanDoNextHit;
    DateTime worldTimeLimitEndTimestamp;
    std::vector<std::int32_t> giftBoxesAccessed;  // item ids of boxes opened since entering the world
    std::vector<std::int32_t> worldLoadArgs;      // for the next world
    std::shared_ptr<WorldClientSpecialData> worldClientSpecialData;
    DateTime raceStartTime;  // DateTime(): no race
};

struct PlayerInventoryState {
    Inventory inventory;
    std::unordered_map<InventoryKey, InventoryRecord> inventoryData;  // even for items that aren't held
    std::int16_t inventorySlots;
    std::int16_t bankSlots = 0;
    InventoryKey beltItem1{BlockType::SoilBlock, InventoryItemType::Block};
    std::int32_t gems;
    std::int32_t bc = 0;         // byte coins
    std::int32_t pendingBC = 0;  // won, but not added until the win has been shown
};

struct PlayerLookState {
    HotSpots hotSpotsBlockTypes;
    BlockType familiarBlockType = BlockType::None;
    std::string familiarName;
    bool isFamiliarMaxLevel = false;
    PlayerCostumeType playerCostumeType = PlayerCostumeType::None;
    DateTime playerCostumeEndTime;
    std::int32_t playerBuffType = 0;  // the block type of a potion
    DateTime playerBuffEndTime;
    std::int32_t passiveEffects = 0;
    std::int32_t skinColorIndex, skinColorIndexBeforeOverride;
    std::int32_t defaultFaceAnimationIndex = 0;
    std::vector<std::int32_t> expressionSelectedList;  // AnimationNames: first faces, then bodies
    std::vector<std::int32_t> boughtExpressions;
};

struct PlayerHealthState {
    std::int32_t health;
    DateTime healTime;  // full regeneration is due from then on
    std::int32_t amountHealedThisLife = 0;
    std::int32_t deathCounter = 0;  // in the current world
};

struct PlayerLevelState {
    std::int32_t xpAmount = 0, xpLevel = 1, lastLevelClaim = 1;
    std::int32_t experienceAmount = 0, experienceLevel = 1;  // an older progression
    std::vector<PerksType> activePerks;                      // by slot
    DateTime lastNormalDailyBonusClaimTime, nextNormalDailyBonusClaimTime;
    DateTime lastVIPDailyBonusClaimTime, nextVIPDailyBonusClaimTime;
    DateTime nextDailyBonusGiveAwayClaimTime, nextClanGemBonusGiveAwayClaimTime, nextWelcomeGiftClaimTime;
    DateTime lastFreePrizeClaimTime;
    bool hasClaimedAdditionalAdBasedDailyBonus = false, isReadyToWatchDailyBonusAd = false;
};

struct PlayerClanState {
    ClanMemberRank clanMemberRank = ClanMemberRank::None;
    ClanFaction clanFaction = ClanFaction::None;
    std::string clanName, clanTag;
    std::int32_t clanId = 0, clanJoinTimeEpoch = 0;
    std::int32_t currentClanLevel = 0, clanMemberLevel = 0;
    std::int32_t clanMemberXP = 0, totalClanMemberXP = 0, totalClanMemberGems = 0;
};

struct PlayerStaffState {
    AdminStatus playerAdminStatus = AdminStatus::None;
    bool isTrustedPlayer = false;
    bool modWantsToGoThroughDoors = false, adminWantsToGoThroughDoors = false, adminWantsToEditWorld = false;
    bool adminWantsToBeSummoned = true, adminWantsToGoNoobMode = true, adminIsShowingKickBanInfo = true;
    bool adminWantsToGoGhostMode = false, adminWantsToGoUndercoverMode = false, adminIsIgnoringPortals = false;
    bool modUsedTeleportDuringSession = false;
    std::string adminsNameOnUndercoverMode;
};

struct PlayerActivityState {
    std::int32_t jetRaceDailyRunsCount = 0, jetRaceRunsCount = 0;
    std::shared_ptr<BestSetEntryData> myBestSetEntry, lastKnownBestSetWinner;
    std::array<std::shared_ptr<BestSetEntryData>, 2> lastRandomizedBestSets;  // both or none
    std::int32_t bestSetDailyVotesCount = 0, bestSetTotalVotesCount = 0;
    std::int64_t bestSetLastVoteTimeTicks = 0;
    std::int64_t currentFishingCupRules = 0, fishingTournamentPendingCupEndTicks = 0;
    std::int32_t fishingCupEntryEndTimeEpoch = 0, fishingTournamentClaimPending = -1;
    std::int32_t petsAdventureEndTimeEpoch = 0;
    std::int32_t dailyAdsWatched = 0, dailyGemAdsWatched = 0, dailyAdTVAdsWatched = 0;
    std::int32_t vaeAdSlotsUnlocked = 0, vaeOrderAdSlotsUnlocked = 0;
    DateTime nextDailyAdsRefreshTime, nextDailyPvpRewardsRefreshTime;
    std::int32_t dailyPvpRewards = 0;
};

struct PlayerQuestState {
    std::array<DailyQuestHolder, 3> dailyQuests, clanQuestsPersonal;
    std::vector<std::string> previousThreeDailyQuestIds;     // at most five, oldest first
    std::vector<std::int32_t> previousClanQuestPersonalIds;  // likewise
    std::vector<Quest> currentQuests;
    TutorialState tutorialState = TutorialState::NotStarted;
    std::vector<std::shared_ptr<DailyQuest>> tutorialQuests;
    bool isTutorialQuestsCompleted = false;
    InstructionEventState instructionState;
    AchievementState achievementState;
};

struct PlayerShopState {
    std::vector<LimitedOffer> limitedOffersAvailable, limitedOffersUsed;
    bool starterOffersPending = true;
    std::int64_t lastRotatingLimitedOfferTicks = 0;
    std::int32_t lastRotatingLimitedOfferIndex = 0;
    std::vector<std::string> alreadyBoughtOneTimeItems;
    std::vector<FTUESoldItemID> ftueSoldItemIDs;
    std::vector<std::int32_t> itemsUnlocked;      // known recipes, one bit a block type
    std::vector<std::int32_t> genericVersioning;  // seen versions by GenericVersionType
    std::map<VendorNPCCatalog, std::int32_t> vendorVersions;
    std::map<InfoType, std::int32_t> infoNPCVersions;
    std::int32_t currentNewsVersion = 0, currentWotwVersion = 0;
};

struct PlayerCardState {
    std::map<Card, CollectionCardData> cardCollection, goldenCardCollection;
    std::vector<CollectionCardData> basicDeck, advancedDeck;
    std::int32_t cardDustAmount = 0;
    std::vector<std::int32_t> cardBacksUnlocked;  // one bit a card back
    CardBacks selectedCardBack = CardBacks::Basic;
    std::int32_t cardGameSkillLevel = 0, cardGameBasicDeckValue = 0, cardGameAdvancedDeckValue = 0;
    std::int64_t cardSeasonStartTimestamp = 0;
    std::int32_t cardSeasonRating = 0, cardSeasonWinStreak = 0;
    CardLeagues cardSeasonBestLeagueThisSeason = CardLeagues::None;
    bool cardGameFaceExpressionsEnabled = true, cardGameBodyExpressionsEnabled = true;
};

class PlayerData : public Object,
                   public PlayerProfileState,
                   public PlayerInWorldState,
                   public PlayerInventoryState,
                   public PlayerLookState,
                   public PlayerHealthState,
                   public PlayerLevelState,
                   public PlayerClanState,
                   public PlayerStaffState,
                   public PlayerActivityState,
                   public PlayerQuestState,
                   public PlayerShopState,
                   public PlayerCardState {
public:
    PlayerData();
    // Throws BSONError if the document can't be read.
    explicit PlayerData(std::span<const std::uint8_t> playerDocument, bool remote = false);
    ~PlayerData() override;
    PlayerData(const PlayerData&) = delete;

    // --- Events of all records; in practice those of the local player's
    inline static Signal<InventoryKey> inventoryItemAddedOrRemoved;           // a new item, or the last one gone
    inline static Signal<InventoryKey, int, int> inventoryItemAmountChanged;  // the new amount, and by how much
    inline static Signal<int> gemAmountChangedNew, rediDoreAmountChanged;     // the new balance
    inline static Signal<const std::string&> vipAmountChangedNew;             // the player's id

    // --- Documents
    void InitFromBBSONBinary(std::span<const std::uint8_t> playerDocument, bool remote);
    BSONObject GetAsBSON() const;  // everything that InitFromBBSONBinary reads
    void InitInventoryFromBinary(std::span<const std::uint8_t> bytes);
    ByteArray GetInventoryAsBinary() const;
    void InitInventoryDataFromBson(const BSONObject& records);
    // One item with its amount, as in messages.
    struct ItemDocument {
        InventoryKey key;
        std::int16_t amount = 0;
        InventoryRecord record;
    };
    static ItemDocument GetInventoryKeyAndAmountFromBSONBinary(std::span<const std::uint8_t> bytes);
    void AddItemFromBSONBinary(std::span<const std::uint8_t> bytes);
    void RemoveItemFromBSONBinary(std::span<const std::uint8_t> bytes);

    // --- Inventory
    int GetCount(InventoryKey key) const { return inventory[key]; }
    bool IsItemAvailable(InventoryKey key) const { return inventory.Contains(key); }
    bool HasItemAmountInInventory(InventoryKey key, int amount) const;
    bool CanTransfer(InventoryKey key, int amount) const { return amount >= 1 && GetCount(key) >= amount; }
    int GetCurrentFreeSlotsCount() const { return inventorySlots - inventory.Count(); }  // may be negative
    bool HasFreeSlots(int needed) const { return needed < 1 || needed <= GetCurrentFreeSlotsCount(); }
    std::vector<InventoryKey> GetInventoryAsOrderedByInventoryItemType() const;

    PickUpResult CanPlayerPick(InventoryKey key, int amount, bool isAdminPick = false) const;
    PickUpResult CanPlayerPick(const CollectableData& collectable, bool isAdminPick = false) const;
    int HowMuchCanPlayerPick(InventoryKey key) const;
    // Whether there are free slots for rewards, and room on their stacks. If so, the second parameter is 0 or the none
    // key.
    bool DoesPlayerHaveRoomForMultipleItems(const std::vector<CollectableData>& items, int& requiredExtraSlots) const;
    bool DoesPlayerHaveRoomForMultipleStacks(const std::vector<CollectableData>& items,
                                             InventoryKey& firstProblematicItem) const;
    bool DoesPlayerInventoryAllowFishing(InventoryKey bait) const;
    bool DoesPlayerHaveItemOfMinRarity(ItemRollValuation rarity) const;
    bool HasValidMiningPickaxe() const;

    void AddItemToInventory(InventoryKey key, int amount = 1, InventoryRecord record = nullptr);
    void RemoveItemsFromInventory(InventoryKey key, int amount = 1);
    void AddFromCollectable(const CollectableData& collectable);
    void RemoveCollectable(const CollectableData& collectable);
    void AddNewPlayerInventoryItems();

    InventoryRecord GetInventoryData(InventoryKey key) const;
    FamiliarInventoryData* GetFamiliarData(BlockType type) const;
    PickaxeInventoryData* GetDurabilityData(BlockType type) const;
    PetInventoryData* GetPetData(BlockType type) const;
    void UpdateInventoryData(InventoryKey key, InventoryRecord record);  // only if it has one already
    void ReplaceInventoryItemBaseInInventory(InventoryKey key, InventoryRecord record);

    void SetBeltItem(InventoryKey key);
    InventoryKey GetBeltItem();

    // The largest amount held of one item of that kind; and the first item with at least that amount.
    int GetMaxCountForSubCategoryItem(InventorySubCategoryType category) const;
    int GetMaxCountForMainCategoryItem(InventoryMainCategoryType category) const;
    int GetMaxCountForInventoryOrderTypeItem(InventoryOrderType type) const;
    InventoryKey GetFirstSubCategoryItemWithRequiredAmount(InventorySubCategoryType category, int amount) const;
    InventoryKey GetFirstMainCategoryItemWithRequiredAmount(InventoryMainCategoryType category, int amount) const;
    InventoryKey GetFirstInventoryOrderTypeItemWithRequiredAmount(InventoryOrderType type, int amount) const;

    void AddStatistics(StatisticsKey key, int amount);
    void SetStatistics(StatisticsKey key, int amount);
    int GetStatistic(StatisticsKey key) const { return statisticsList[std::size_t(key)]; }

    // --- Currencies and VIP time
    static constexpr std::int32_t mostCurrency = 2'000'000'000;
    void AddGems(int amount);
    void RemoveGems(int amount);
    UseResult UseGemsIfPossible(int amount);
    bool DoesPlayerHaveEnoughFor(int amount) const { return gems >= amount; }
    void AddRediDores(int amount);
    UseResult UseRediDoresIfPossible(int amount);
    bool CanPlayerAffordRediDorePrice(int price) const { return bc >= price; }
    void AddPendingRediDores(int amount);
    void ConsumePendingRediDores(int amount);  // everything, unless `amount` is less
    bool IsPlayerCurrentlyVIP() const;
    void IncreaseVipTime(int days);
    void SetVipEndTime(DateTime end);
    int GetActiveVIPDays() const;

    // --- Worn items
    static const HotSpots& DefaultLook();
    static bool ShouldCheckIfInventoryContainsItemForHotSpot(AnimationHotSpots slot);
    void SetHotSpotsViaIntList(const std::vector<std::int32_t>& types);
    void FinalizeGenderSelectionBeforeTutorialStarts();
    bool DoPlayerWearWearable(BlockType type) const;
    // Worn items that must also be in the inventory, each listed once.
    std::vector<InventoryKey> GetPlayerWearWearablesAndWeapon() const;
    std::vector<BlockType> GetPlayerWearWearablesAndWeaponBlockTypes() const;
    std::vector<InventoryRecord> GetPlayerWearWearablesAndWeaponInventoryDatas() const;
    bool IsFlyingMountActive() const { return hotSpotsBlockTypes[AnimationHotSpots::Mount] != BlockType::None; }
    bool IsWiringToolEquipped() const;
    float GetSwimmingSpeedMultiplier() const;
    SpeechBubbleVisualLookType GetSpeechBubbleVisualLookType() const;
    SwapClothesResult CanPlayerSwapClothesWith(const IMannequin* mannequin) const;
    void ValidateWornItems();
    void SetPlayerCostume(PlayerCostumeType type);  // for its usual duration
    void SetPlayerCostume(PlayerCostumeType type, DateTime endTime);
    void ValidatePlayerCostumeType();
    void SetPlayerBuffType(const PotionData* potion, std::int64_t endTicks);
    void FitSkinToClothes();  // the player's own colour, unless a suit brings another
    void SetPlayerFamiliar(BlockType type, const std::string& name, bool isMaxLevel);
    bool DoPlayerWearFamiliar(BlockType type) const { return familiarBlockType == type; }
    void SetWornWeaponDurability(int durability);  // of other players

    // --- Health, wear and lives
    int GetMaxHitPoints() const;
    float GetHealthFromZeroToOne() const { return float(health) / float(GetMaxHitPoints()); }
    bool HitPlayer(int hitForce, bool isInBattle, bool shouldUseHealthRegeneration);  // true if none is left
    int HealPlayer(int amount);                                                       // returns the amount really added
    int HealPlayerByVampirePerk(int maxHealth);
    void ResetHealth();
    bool CheckIfPlayerCouldBeRevived();
    int GetItemDurability(InventoryKey key) const;
    float GetItemDurabilityProgress(InventoryKey key) const;
    void DecreaseItemDurability(InventoryKey key, int durabilityReduction);
    void IncreaseDeathToDeathCounter();
    int GetLivesLeft(int worldMaxDeathsCount) const { return worldMaxDeathsCount - deathCounter; }

    // --- Experience and bonuses
    bool GiveExperience(int amount);  // true if the level went up
    bool ClaimLevelUpReward();
    bool IsDailyBonusClaimable() const;
    bool CanClaimWelcomeGift() const;

    // --- Clan
    bool IsInClan() const { return clanMemberRank != ClanMemberRank::None && clanId > 0; }
    int GetClanMemberLevel() const { return IsInClan() ? clanMemberLevel : 0; }
    int GetCurrentClanLevel() const { return IsInClan() ? currentClanLevel : 0; }
    bool IsClanMemberLevelUpAvailable() const;
    void SetClanID(int newClanId);  // below 1: left the clan
    void ClanJoined();
    DateTime GetPlayerAgeInClanDateTime() const;
    int GetPlayerAgeInClanInDays() const;

    // --- Perks
    bool GetIsPerkActive(PerksType perk) const { return GetIndexOfPerk(perk) >= 0; }
    PerksType GetPerkAtIndex(int index) const;
    int GetIndexOfPerk(PerksType perk) const;
    int ActivatePerk(PerksType perk, bool activate, int slot = -1);  // the slot, or -1 if nothing changed
    bool HasFreePerkRemoval() const;
    double GetCurrentCommissionDiscountPercentage() const;
    double GetCurrentDepositDiscountPercentage() const;

    // --- Expressions
    std::vector<std::int32_t> GetFacialExpressionList() const;
    std::vector<std::int32_t> GetBodyExpressionList() const;
    void ReplaceExpression(int slot, AnimationNames with);
    void ResetDefaultExpressionList();
    void ValidateExpressionListForClanMemberLevel();
    bool IsExpressionBought(AnimationNames expression) const;
    BSONObject TryToUseGemsForExpression(AnimationNames wanted);

    // --- Staff. Wishes of players without the right to them are ignored
    bool IsPlayerCurrentlyAdmin() const { return playerAdminStatus == AdminStatus::Admin; }
    bool IsPlayerCurrentlyMod() const { return playerAdminStatus == AdminStatus::Moderator; }
    bool IsPlayerCurrentlyInfluencer() const { return playerAdminStatus == AdminStatus::Influencer; }
    bool IsStaff() const { return IsPlayerCurrentlyAdmin() || IsPlayerCurrentlyMod(); }
    void SetAdminWantsToGoThroughDoors(bool wish);
    void SetModWantsToGoThroughDoors(bool wish);
    void SetAdminWantsToEditWorld(bool wish);
    void SetAdminWantsToBeSummoned(bool wish);
    void SetAdminWantsToGoGhostMode(bool wish);
    void SetAdminWantsToGoUndercoverMode(bool wish);
    void SetAdminsNameOnUndercoverMode(const std::string& name);
    void SetAdminWantsToIgnorePortals(bool wish);
    void SetAdminWantsToShowKickBanInfo(bool wish);
    void SetAdminWantsToGoNoobMode(bool wish);
    void SetModUsedTeleportDuringSession(bool used);
    bool IsAdminOnGhostMode() const { return IsStaff() && adminWantsToGoGhostMode; }
    bool IsAdminOnUndercoverMode() const { return IsStaff() && adminWantsToGoUndercoverMode; }
    bool IsAdminIgnoringPortals() const { return IsStaff() && adminIsIgnoringPortals; }
    bool IsAdminShowingKickBanInfo() const { return !IsStaff() || adminIsShowingKickBanInfo; }
    bool IsAdminOnNoobMode() const { return IsStaff() && adminWantsToGoNoobMode; }
    std::string GetAdminsNameOnUndercoverMode() const;
    std::string GetAdminNameForLocalPlayer() const;

    // --- Races, the outfit contest, fishing cups, pet adventures
    std::int64_t StartRaceTimer(std::int64_t timestamp);
    void ClearRaceTimer() { raceStartTime = {}; }
    bool CanStartJetRaceToday() const;
    bool StartNewJetRace();
    bool ShouldItBeFreeJetRace() const;
    void UpdateMyBestSetEntry(std::shared_ptr<BestSetEntryData> entry);
    void SetLastRandomizedBestSets(const std::vector<std::shared_ptr<BestSetEntryData>>& entries);
    void ClearBestSetData();
    bool HasBestSetVotesLeftToday() const;
    void AddBestSetVoteCast();
    void SetLastKnownBestSetWinner(std::shared_ptr<BestSetEntryData> entry);  // null: a nameless stand-in
    bool IsFishingTournamentDataValid() const;
    bool IsPlayerCompetingInAFishingTournament() const;
    std::int64_t GetCurrentFishingCupRules();
    void SetFishingTournamentData(std::int64_t rules, std::int64_t endTimeTicks);
    void SetFishingTournamentClaimPending(FishingTournamentType cup);
    void ClearFishingTournamentClaimPending();
    bool GetFishingTournamentClaimPending() const;
    FishingTournamentType GetCurrentPendingFishingCup() const;
    TimeSpan GetFishingTournamentEntryEndTimeSpan() const;
    void SetPetsAdventureEndTime(std::int64_t endTimeTicks);
    bool CanStartNextPetsAdventure() const;
    void SetAndSendWorldLoadArgs(const std::vector<std::int32_t>& args);

    // --- Daily and clan quests
    void AddDailyQuest(std::shared_ptr<DailyQuest> quest, int slot);
    void AddClanQuestPersonal(std::shared_ptr<DailyQuest> quest, int slot);
    bool SetQuestStatus(int slot, int step, int progressValue);  // true when this completed the quest
    bool SetClanQuestPersonalStatus(int slot, int step, int progressValue);
    void DiscardDailyQuest(int slot);
    void DiscardClanQuestPersonal(int slot);
    bool IsQuestNotificationNeeded() const;
    bool IsTutorialQuestNotificationNeeded() const;
    bool IsDailyQuestNotificationNeededForTutorial(bool npcNotification) const;
    bool IsDailyQuestNotificationNeeded(bool npcNotification) const;
    bool IsClanQuestPersonalNotificationNeeded() const;
    bool IsVantoraStationQuestHighlightNeeded() const;

    // --- Quest lines of NPCs
    bool IsQuestStarted(const std::string& id) const;
    PhaseState QuestPhaseState(const std::string& id) const;
    PhaseState StartQuestNextPhase(const std::string& id);
    void StartQuest(const std::string& id, int phaseCount);
    int GetCurrentQuestPhase(const std::string& id) const;  // -1 when it isn't started
    bool DiscardQuest(const std::string& id);

    // --- Tutorial
    inline static bool tutorialQuestNotificationShownThisSession = false;
    bool HasCompletedIntroTutorial() const { return tutorialState == TutorialState::TutorialCompleted; }
    void ChangeTutorialState(TutorialState newState, bool clientOnly);
    // What the player can do during the introduction. Not used afterwards.
    bool DoesTutorialAllowMoveRight(ForcedTutorialStep step) const;
    bool DoesTutorialAllowMoveLeft(ForcedTutorialStep step) const { return DoesTutorialAllowMoveRight(step); }
    bool DoesTutorialAllowJump(ForcedTutorialStep step) const { return DoesTutorialAllowMoveRight(step); }
    bool DoesTutorialAllowHitByTap(ForcedTutorialStep step, Vector2i playerMapPoint, Vector2i touchMapPoint) const;
    bool DoesTutorialAllowHitByButton(ForcedTutorialStep step, Vector2i playerMapPoint, Vector2i touchMapPoint) const;
    bool DoesTutorialAllowHotkeys() const;
    bool DoesTutorialAllowDrawerMovement() const { return DoesTutorialAllowHotkeys(); }
    std::span<const std::shared_ptr<DailyQuest>> GetTutorialQuests() const;  // none once they count as completed
    DailyQuest* GetTutorialQuest(const std::string& questId) const;
    bool SetTutorialQuestStatus(int index, int step, int progressValue);
    // Gives the prize. If that is a pack that doesn't fit, returns a refusal for the shop's screens.
    std::optional<BSONObject> CompleteTutorialQuest(const std::string& questId);

    // --- Offers and purchases
    bool IsLimitedTimeOfferAvailable(LimitedOfferType type) const;
    TimeSpan GetTimeLeftForLimitedOffer(LimitedOfferType type) const;
    LimitedOfferType GetLimitedOfferReminder();
    bool ShouldRemindOfLimitedOffer(LimitedOfferType type);
    LimitedOfferType GetLimitedOfferForShopTopArea() const;
    void SetLimitedOfferItemBought(LimitedOfferType packType);
    bool HasPlayerAlreadyBoughtOneTimeItem(const std::string& id) const;
    void AddAlreadyBoughtOneTimeItem(const std::string& id);
    bool CanPlayerBuyFTUESoldItemID(FTUESoldItemID id) const;
    void PlayerBoughtFTUESoldItemID(FTUESoldItemID id);

    // --- Recipes
    bool TryUnlockRecipe(BlockType type);  // true if it is new
    bool HasUnlockedRecipe(BlockType type) const;

    // --- Seen versions. "Update" also tells the server
    int GetCurrentGenericVersion(GenericVersionType type) const;
    bool SetGenericVersion(GenericVersionType type, int newVersion);
    void UpdateGenericVersion(GenericVersionType type, int newVersion);
    bool IsAnyVendorCatalogVersionNotificationRequired() const;
    bool IsVendorCatalogVersionNotificationRequired(VendorNPCCatalog type) const;
    int GetCurrentVendorCatalogVersion(VendorNPCCatalog type) const;
    bool SetVendorCatalogVersion(VendorNPCCatalog type, int newVersion);
    void UpdateVendorCatalogVersion(VendorNPCCatalog type, int newVersion);
    bool IsAnyInfoNPCVersionNotificationRequired() const;
    bool IsInfoNPCVersionNotificationRequired(InfoType type) const;
    int GetCurrentInfoNPCVersion(InfoType type) const;
    bool SetInfoNPCVersion(InfoType type, int newVersion);
    void UpdateInfoNPCVersion(InfoType type, int newVersion);

    // --- Cards
    void AddCardDust(int amount);
    void RemoveCardDust(int amount);
    bool AddCardToCollection(CollectionCardData card, int amount);
    bool RemoveCardFromCollection(CollectionCardData card);
    int CreateCollectionCard(CollectionCardData card, int amount);  // dust spent
    int DustCollectionCard(CollectionCardData card, int amount);    // dust gained
    InventoryKey ExtractCollectionCard(CollectionCardData card, int amount);
    int GetPlayerCardAmount(CollectionCardData card) const;
    bool DoesCardCollectionHaveRoomForPack(CardPackType pack, CollectionCardData& problem) const;
    bool AddCardToDeck(CollectionCardData card, CardDeckType deck);
    bool RemoveCardFromDeck(CollectionCardData card, CardDeckType deck);
    bool CanCardBeAddedToDeck(CollectionCardData card, CardDeckType deck, CardDeckError& error) const;
    bool DoesDeckHaveRoomForCardCopies(CollectionCardData card, CardDeckType deck) const;
    bool CanPlayerAddAnotherCardCopyToDeck(CollectionCardData card, CardDeckType deck) const;
    bool ValidateDeck(CardDeckType deck);
    bool ValidateAllDecks();
    bool AddStarterCardsToBasicDeck();
    int CalculateCardDeckValue(CardDeckType deck) const;
    int GetCardDeckValue(CardDeckType deck) const;
    bool IsCardDeckComplete(CardDeckType deck) const;
    bool HasUnlockedCardBack(CardBacks back) const;
    bool SelectCardBack(CardBacks back);
    bool TryUnlockCardBack(CardBacks back);

    // --- Card seasons and matches
    CardLeagues GetCardLeague() const;
    int AdjustCardSeasonRating(int amount);  // the new rating, or -1 if no season is running
    void CardSeasonGameWon();
    void ClearCardSeasonWinStreak() { cardSeasonWinStreak = 0; }
    void ClearCardSeasonData();
    void GenerateMultiplayerMinigameStatistics();
    void SetMultiplayerMinigameStatistics(const std::vector<std::int32_t>& statistics);
    std::vector<std::int32_t> GetMultiplayerMinigameStatistics() const;  // empty if there are none
    bool CanSendMultiplayerMinigameRequest() const;

private:
    // The player document by topic: each names its fields once, for reading and for writing.
    void LookFields(BSONFields& fields);
    void ClanFields(BSONFields& fields);
    void OwnFields(BSONFields& fields);
    void HoldingFields(BSONFields& fields);
    void BonusTimeFields(BSONFields& fields);
    void ActivityFields(BSONFields& fields);
    void SeenVersionFields(BSONFields& fields);
    void StaffModeFields(BSONFields& fields);
    void QuestFields(BSONFields& fields);
    void ExpressionFields(BSONFields& fields);
    void TutorialQuestFields(BSONFields& fields);
    bool MigrateToNonLinearTutorialQuestSystem(BSONFields& fields);
    void OfferFields(BSONFields& fields);
    void CardFields(BSONFields& fields);
    void CheckSkinColors();
    void InitValues();

    void CreateDefaultExpressionList(bool withClanExpressions);
    void HandlePerkChange(PerksType perk, bool activate);
    static int HealthShare(float share);  // of the basic hit points
    void GiveClanExperience(int amount);
};
