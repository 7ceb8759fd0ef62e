#include <numeric>

#include "model/bson/BSONFields.h"
#include "model/player/AchievementState.h"

namespace {
using enum AchievementRewardType;
using enum BlockType;

// What each level asks for, its experience, and the rewards: amounts of one kind, or one item each.
struct Levels {
    std::vector<int> requirements, experience;
    AchievementRewardType reward;
    std::vector<int> amounts;
    std::vector<BlockType> items;
};
const Levels& LevelsOf(Achievement achievement) {
    // clang-format off
    static const std::array<Levels, AchievementState::count> table{{  // in the order of Achievement
        {{10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 110, 120, 130, 140}, {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0},
            Item, {}, {AchievementMedalBronze, AchievementMedalSilver, AchievementMedalGold, AchievementGobletBronze,
            AchievementGobletSilver, AchievementGobletGold, JumpsuitAnniversary, GlassesVisorAchievement,
            HatWingDecorationRaven, WingsGoldNBlack, WeaponGoldenClaymore, CapeAchievement120, FamiliarCrown1A,
            JetPackLongJumpAchievement}},  // Total
        {{5000, 25000, 100000, 300000, 1000000}, {1000, 4000, 6000, 7000, 10000}, VIP, {1, 2, 3, 4, 10}},  // Smasher
        {{30, 40, 60, 80, 100}, {100, 1000, 2000, 5000, 8000}, XP},  // Hoarder
        {{1}, {1000}, XP},  // MyWorld
        {{5000, 25000, 100000, 250000, 1000000}, {1000, 4000, 5000, 8000, 10000}, VIP, {1, 2, 3, 4, 10}},  // GemFarmer
        {{20, 40, 60, 80, 100}, {1000, 2000, 2000, 4000, 5000}, XP},  // WellConnected
        {{10, 20, 35, 50, 90}, {1000, 2000, 2000, 5000, 7000}, XP},  // Fashionista
        {{1}, {1000}, Item, {}, {CapeAchievementBlue}},  // TrustedFriend
        {{1}, {100}, XP},  // Instagram
        {{1}, {100}, XP},  // Youtube
        {{19}, {5000}, XP},  // Secret1
        {{5, 25, 50, 100, 250}, {2000, 3000, 5000, 8000, 10000}, XP},  // ConvertShards
        {{1, 2, 4, 6, 10}, {4000, 4000, 5000, 8000, 10000}, VIP, {1, 2, 3, 4, 5}},  // CraftItems
        {{5, 25, 50, 75, 100}, {1000, 2000, 3000, 4000, 5000}, Gem, {200, 500, 750, 1000, 2500}},  // Critic
        {{100000, 400000, 1000000, 2000000, 5000000}, {2000, 4000, 6000, 8000, 10000}, VIP, {1, 2, 3, 4, 10}},
        {{1, 10, 50, 100}, {3000, 5000, 7000, 8000}, Item, {}, {HatAdventurer, ShoesAdventurer, PantsAdventurer,
            ShirtAdventurer}},  // Conqueror
        {{50, 200, 500, 750, 1000}, {3000, 5000, 6000, 8000, 10000}, Gem, {500, 3500, 10000, 15000, 50000}},
        {{1}, {100}, XP},  // SteamLogin
        {{25, 50, 100}, {5000, 6000, 8000}, VIP, {1, 2, 3}},  // FAMCook
        {{1, 2, 3, 4, 5}, {4000, 5000, 6000, 7000, 8000}, VIP, {1, 1, 2, 2, 3}},  // FAMEvolver
        {{1}, {4000}, Item, {}, {WeaponMace}},  // Secret2
        {{1, 2, 3}, {5000, 7000, 8000}, Item, {}, {WeaponBone, SuitArmorBone, HatHelmetBone}},  // Archaeologist
        {{50000}, {5000}, Item, {}, {WeaponSickleFarm}},  // Harvester
        {{5000}, {3000}, XP},  // Trasher
        {{365, 1000}, {7000, 10000}, Item, {}, {WingsAnniversary, CapeThousandDays}},  // Veteran
        {{10, 50, 100, 500, 1000}, {2000, 4000, 6000, 8000, 10000}, Gem, {500, 2500, 5000, 10000, 25000}},  // Nether
        {{500, 2000, 5000, 20000, 50000}, {4000, 5000, 7000, 8000, 10000}, VIP, {1, 2, 3, 4, 5}},  // Slayer
        {{1}, {5000}, Item, {}, {NecklaceUntouchable}},  // Untouchable
        {{75, 150, 300, 500}, {4000, 5000, 6000, 8000}, XP},  // Crossbreeder
        {{5, 10, 20, 40, 100}, {3000, 4000, 5000, 6000, 8000}, Gem, {300, 750, 1000, 2500, 7500}},  // Butterflies
        {{1}, {5000}, Item, {}, {HatPacifist}},  // Pacifist
        {{1, 2, 3, 4, 5}, {4000, 5000, 6000, 7000, 8000}, Item, {}, {ShoesStreetArtist, PantsStreetArtist,
            ShirtStreetArtist, ScarfStreetArtist, MaskStreetArtist}},  // StreetArtist
        {{1, 25, 50}, {4000, 7000, 8000}, RediDore, {100, 1000, 2000}},  // LabSpeedRun
        {{1}, {7000}, Item, {}, {GlassesBlindfold}},  // LabSoloRun
        {{5, 50, 250, 500, 1000}, {3000, 4000, 6000, 8000, 10000}, RediDore, {10, 150, 1000, 2000, 5000}},  // Alchemist
        {{500, 2000, 5000, 10000}, {2000, 3000, 5000, 7000}, Item, {}, {ShoesOldDiveSuit, GlovesOldDiveSuit,
            OverallsOldDiveSuit, HatHelmetOldDiveSuit}},  // Fisherman
        {{1}, {6000}, Item, {}, {NeckFisherTalisman}},  // Rodder
        {{1}, {5000}, Item, {}, {MaskFisherPipeBubble}},  // CatchAFish
        {{50000, 100000, 250000}, {2000, 4000, 6000}, VIP, {1, 2, 3}},  // VAEBuy
        {{50000, 100000, 250000}, {2000, 4000, 6000}, VIP, {1, 2, 3}},  // VAESell
        {{10, 100, 250, 500, 1000}, {3000, 4000, 5000, 6000, 8000}, Gem, {300, 750, 1000, 2500, 5000}},  // VAEOrders
        {{1}, {5000}, Item, {}, {WeaponNetherKey}},  // WraithBoss
        {{5, 7, 10}, {5000, 8000, 10000}, VIP, {3, 5, 10}},  // GoodBoy
        {{1440, 6000, 15000, 45000, 60000}, {3000, 4000, 6000, 8000, 10000}, RediDore, {150, 500, 1000, 2000, 5000}},
        {{10, 50, 100, 500, 1000}, {2000, 4000, 6000, 8000, 10000}, Gem, {500, 2500, 5000, 10000, 25000}},  // MineExit
        {{1}, {6000}, Item, {}, {WeaponPickAxe}},  // PickaxeUpgrade
        {{10, 50, 100}, {2000, 4000, 6000}, RediDore, {150, 500, 1000}},  // JetRaceFinish
        {{75, 100, 150}, {2000, 4000, 6000}, VIP, {1, 5, 7}},  // GottaGetEmAll
    }};
    // clang-format on
    return table.at(std::size_t(achievement));
}

int Sum(const std::array<std::uint8_t, AchievementState::count>& levels) {
    return std::accumulate(levels.begin() + 1, levels.end(), 0);  // without Total
}
}  // namespace

bool AchievementState::IsClientTriggered(Achievement achievement) {
    return achievement == Achievement::Instagram || achievement == Achievement::Youtube ||
           achievement == Achievement::SteamLogin;
}

int AchievementState::GetAchievementMaxLevel(Achievement achievement) {
    return int(LevelsOf(achievement).requirements.size());
}
int AchievementState::GetAmountRequirementForLevel(Achievement achievement, int level) {
    const auto& requirements = LevelsOf(achievement).requirements;
    if (level == 0) return 0;
    return level > 0 && std::size_t(level) <= requirements.size() ? requirements[std::size_t(level) - 1]
                                                                  : std::numeric_limits<int>::max();
}
int AchievementState::InUnitOfDescription(Achievement achievement, int amount) {
    return achievement == Achievement::WanderingCompanion ? amount / 60 : amount;
}
std::optional<AchievementReward> AchievementState::GetReward(Achievement achievement, int level) {
    const Levels& levels = LevelsOf(achievement);
    const auto index = std::size_t(level) - 1;
    if (level < 1 || index >= levels.requirements.size()) return std::nullopt;
    AchievementReward reward{levels.reward, {}, 0, levels.experience[index]};
    if (index < levels.amounts.size()) reward.amount = levels.amounts[index];
    if (index < levels.items.size()) reward.itemRewardType = InventoryKey(levels.items[index]), reward.amount = 1;
    return reward;
}

int AchievementState::GetCurrentAchievementCompletionLevel(Achievement achievement) const {
    return achievementsCompletedStates.at(std::size_t(achievement));
}
int AchievementState::GetLastRewardLevelClaimed(Achievement achievement) const {
    return achievementRewardsClaimed.at(std::size_t(achievement));
}
int AchievementState::GetAchievementAmount(Achievement achievement) const {
    return playerAchievementAmounts.at(std::size_t(achievement));
}
bool AchievementState::HasCompletedAchievement(Achievement achievement) const {
    return GetCurrentAchievementCompletionLevel(achievement) >= GetAchievementMaxLevel(achievement);
}
bool AchievementState::CanClaimReward(Achievement achievement, int rewardLevel) const {
    return rewardLevel == GetLastRewardLevelClaimed(achievement) + 1 &&
           rewardLevel <= GetCurrentAchievementCompletionLevel(achievement);
}
int AchievementState::GetAmountRequirementForNextLevel(Achievement achievement) const {
    return GetAmountRequirementForLevel(achievement, GetCurrentAchievementCompletionLevel(achievement) + 1);
}
bool AchievementState::CouldCompleteNextLevel(Achievement achievement, int amount) const {
    return amount >= GetAmountRequirementForNextLevel(achievement);
}

int AchievementState::GetTotalAchievementsCount() {
    int levels = 0;
    for (int i = 1; i < count; i++) levels += GetAchievementMaxLevel(Achievement(i));
    return levels;
}
int AchievementState::GetTotalAchievementsClaimed() const { return Sum(achievementRewardsClaimed); }
bool AchievementState::HasClaimedAllRewards() const {
    return std::equal(achievementRewardsClaimed.begin(), achievementRewardsClaimed.end(),
                      achievementsCompletedStates.begin(), std::greater_equal<>());
}

void AchievementState::SetLocalAchievementProgress(Achievement achievement, int progress) {
    playerAchievementAmounts.at(std::size_t(achievement)) = progress;
}
void AchievementState::SetLocalAchievementLevel(Achievement achievement, int level) {
    if (level < 1 || level > GetAchievementMaxLevel(achievement)) return;
    SetLocalAchievementProgress(achievement, GetAmountRequirementForLevel(achievement, level));
    achievementsCompletedStates.at(std::size_t(achievement)) = std::uint8_t(level);
}
void AchievementState::SetLocalAchievementRewardLevel(Achievement achievement, int level) {
    if (level >= 0 && level <= GetAchievementMaxLevel(achievement))
        achievementRewardsClaimed.at(std::size_t(achievement)) = std::uint8_t(level);
}

void AchievementState::Fields(BSONFields& fields) {
    if (!fields.Have({"achievementCurrentValues", "achievementsCompletedStates", "achievementRewardsClaimed"})) return;
    const auto list = [&](const char* key, auto& levels, auto listed) {
        fields(key, listed);  // an older client or server knows fewer achievements
        std::copy_n(listed.begin(), std::min(listed.size(), levels.size()), levels.begin());
    };
    const auto bytes = [](const auto& levels) { return ByteArray(levels.begin(), levels.end()); };
    list("achievementCurrentValues", playerAchievementAmounts,
         std::vector(playerAchievementAmounts.begin(), playerAchievementAmounts.end()));
    list("achievementsCompletedStates", achievementsCompletedStates, bytes(achievementsCompletedStates));
    list("achievementRewardsClaimed", achievementRewardsClaimed, bytes(achievementRewardsClaimed));
}
