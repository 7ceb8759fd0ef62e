// The achievements: what each level requires and gives, and the player's progress.
#pragma once
#include <array>
#include <optional>
#include <vector>

#include "model/player/InventoryKey.h"

class BSONFields;

enum class Achievement : std::int32_t {
    Total,  // counts the completed levels of all others
    Smasher,
    Hoarder,
    MyWorld,
    GemFarmer,
    WellConnected,
    Fashionista,
    TrustedFriend,
    Instagram,
    Youtube,
    Secret1,
    ConvertShards,
    CraftItems,
    Critic,
    ShoppingSpree,
    Conqueror,
    QuestsKing,
    SteamLogin,
    FAMCook,
    FAMEvolver,
    Secret2,
    Archaeologist,
    Harvester,
    Trasher,
    Veteran,
    Nether,
    Slayer,
    Untouchable,
    Crossbreeder,
    Butterflies,
    Pacifist,
    StreetArtist,
    LabSpeedRun,
    LabSoloRun,
    Alchemist,
    Fisherman,
    Rodder,
    CatchAFish,
    VAEBuy,
    VAESell,
    VAEOrders,
    WraithBoss,
    GoodBoy,
    WanderingCompanion,
    MineExit,
    PickaxeUpgrade,
    JetRaceFinish,
    GottaGetEmAll,
    Achievement_Count
};

enum class AchievementRewardType : std::int32_t { Gem, VIP, XP, Item, RediDore };
enum class AchievementFailureReason : std::int32_t {
    Unknown,
    RewardNoInventorySpace,
    InvalidClaimRequest,
    RewardStackFull
};

struct AchievementReward {
    AchievementRewardType type = AchievementRewardType::XP;
    InventoryKey itemRewardType;  // the none key unless the reward is an item
    int amount = 0;               // gems, VIP days, items or byte coins
    int xpGiven = 0;

    InventoryKey GetItemType() const { return itemRewardType; }
};

class AchievementState {
public:
    static constexpr int count = int(Achievement::Achievement_Count);

    std::array<std::int32_t, count> playerAchievementAmounts{};
    std::array<std::uint8_t, count> achievementsCompletedStates{};  // levels completed
    std::array<std::uint8_t, count> achievementRewardsClaimed{};    // levels whose reward was claimed

    // Completed when the client reports it, rather than counted by the server.
    static bool IsClientTriggered(Achievement achievement);

    bool HasCompletedAchievement(Achievement achievement) const;
    int GetCurrentAchievementCompletionLevel(Achievement achievement) const;
    int GetAchievementAmount(Achievement achievement) const;
    int GetLastRewardLevelClaimed(Achievement achievement) const;
    bool CanClaimReward(Achievement achievement, int rewardLevel) const;
    int GetAmountRequirementForNextLevel(Achievement achievement) const;  // the largest int after the last level
    bool CouldCompleteNextLevel(Achievement achievement, int amount) const;

    // Levels count from 1.
    static int GetAchievementMaxLevel(Achievement achievement);
    static int GetAmountRequirementForLevel(Achievement achievement, int level);
    // The server counts a pet's minutes on adventures, but players read hours.
    static int InUnitOfDescription(Achievement achievement, int amount);
    static std::optional<AchievementReward> GetReward(Achievement achievement, int level);  // nothing: no such level

    // Without Total.
    static int GetTotalAchievementsCount();
    int GetTotalAchievementsClaimed() const;
    bool HasClaimedAllRewards() const;

    // Values received from the server.
    void SetLocalAchievementProgress(Achievement achievement, int progress);
    void SetLocalAchievementLevel(Achievement achievement, int level);
    void SetLocalAchievementRewardLevel(Achievement achievement, int level);
    void Fields(BSONFields& playerDocument);
};
