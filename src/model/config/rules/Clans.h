// What a clan's level, a member's level and a member's rank bring. The server enforces the same rules.
#pragma once
#include <cstdint>

#include "model/config/AvatarTypes.h"

enum class ClanMemberRank : std::int32_t;

// What a system message in a clan's chat is about.
enum class ClanEvent : std::int32_t {
    None,
    ClanCreated,
    PlayerPromoted,
    PlayerDemoted,
    PlayerKicked,
    InfoEdited,
    ClanLevelUp,
    PlayerLevelUp,
    GemsDonated,
    PlayerJoined,
    PlayerLeft,
    QuestCompleted,
    LeaderAutoChange
};

namespace ConfigData {
// --- Clan levels 1 to 10; 0 for any other
std::int32_t GetClanXPRequirementForLevel(std::int32_t level);
std::int32_t GetClanGemRequirementForLevel(std::int32_t level);
std::int32_t GetMaxClanMembers(std::int32_t level);

// --- Member levels 1 to 10; no bonus for any other
std::int32_t GetClanPersonalXPRequirementForLevel(std::int32_t level);
std::int32_t GetClanPersonalGemCostForLevel(std::int32_t level);
float GetClanXPMultiplierFromMemberLevel(std::int32_t level);
float GetClanNetherEndBonusMultiplierFromMemberLevel(std::int32_t level);
float GetClanFishRecyclerBonusMultiplierFromMemberLevel(std::int32_t level);
constexpr float GetClanGemstoneRecyclerBonusMultiplierFromMemberLevel(std::int32_t) { return 1; }
float GetClanTreeGrowthTimeMultiplierFromMemberLevel(std::int32_t level);
std::int32_t GetClanDailyGemBonusFromMemberLevel(std::int32_t level);
std::int32_t GetClanExtraVAESlotsFromMemberLevel(std::int32_t level);  // in the auction house

bool IsClanExpression(AnimationNames expression);
std::int32_t GetClanMemberLevelRequirementForExpression(AnimationNames expression);  // 0: none

// --- Ranks
bool IsInviteAllowedForClanMemberRank(ClanMemberRank rank);
bool IsKickAllowedForClanMemberRank(ClanMemberRank kicker, ClanMemberRank target);
bool IsPromoteAllowedForClanMemberRank(ClanMemberRank promoting, ClanMemberRank other);
bool IsDemoteAllowedForClanMemberRank(ClanMemberRank demoting, ClanMemberRank other);
bool IsClanInfoEditAllowedForClanMemberRank(ClanMemberRank rank);
bool IsClanLevelUpAllowedForClanMemberRank(ClanMemberRank rank);
bool IsClanMemberInfoLookUpAllowedForClanMemberRank(ClanMemberRank rank, ClanMemberRank other);
}  // namespace ConfigData
