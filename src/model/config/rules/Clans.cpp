#include "model/config/rules/Clans.h"

#include "model/config/Limits.h"
#include "model/player/PlayerEnums.h"

using enum ClanMemberRank;

namespace {
constexpr int levels = ConfigData::clanMaxLevel;

struct ClanLevel {
    std::int32_t xp = 0, gems = 0, members = 0;
};
constexpr ClanLevel clanLevels[levels] = {{0, 0, 5},
                                          {500'000, 200'000, 10},
                                          {2'000'000, 450'000, 15},
                                          {6'000'000, 800'000, 20},
                                          {16'000'000, 1'250'000, 25},
                                          {30'000'000, 1'800'000, 30},
                                          {50'000'000, 2'450'000, 35},
                                          {80'000'000, 3'200'000, 40},
                                          {120'000'000, 4'050'000, 45},
                                          {200'000'000, 5'000'000, 50}};

struct MemberLevel {
    std::int32_t xp = 0, gems = 0;
    float xpFactor = 1, netherFactor = 1, fishFactor = 1, growthFactor = 1;
    std::int32_t auctionSlots = 0;
};
constexpr MemberLevel memberLevels[levels] = {{0, 0, 1, 1, 1, 1, 0},
                                              {25'000, 1'000, 1.005f, 1, 1.01f, 1, 0},
                                              {50'000, 3'000, 1.01f, 1, 1.01f, 0.96f, 1},
                                              {100'000, 6'000, 1.015f, 1.25f, 1.01f, 0.96f, 1},
                                              {200'000, 10'000, 1.02f, 1.25f, 1.03f, 0.96f, 1},
                                              {300'000, 15'000, 1.025f, 1.25f, 1.03f, 0.9f, 2},
                                              {400'000, 25'000, 1.03f, 1.5f, 1.03f, 0.9f, 2},
                                              {500'000, 40'000, 1.04f, 1.5f, 1.03f, 0.9f, 3},
                                              {750'000, 60'000, 1.05f, 1.5f, 1.05f, 0.8f, 3},
                                              {1'100'000, 100'000, 1.05f, 2, 1.05f, 0.8f, 4}};

bool IsLevel(std::int32_t level) { return level >= 1 && level <= levels; }
ClanLevel ClanOf(std::int32_t level) { return IsLevel(level) ? clanLevels[level - 1] : ClanLevel{}; }
MemberLevel MemberOf(std::int32_t level) { return IsLevel(level) ? memberLevels[level - 1] : MemberLevel{}; }
}  // namespace

std::int32_t ConfigData::GetClanXPRequirementForLevel(std::int32_t level) { return ClanOf(level).xp; }
std::int32_t ConfigData::GetClanGemRequirementForLevel(std::int32_t level) { return ClanOf(level).gems; }
std::int32_t ConfigData::GetMaxClanMembers(std::int32_t level) { return ClanOf(level).members; }

std::int32_t ConfigData::GetClanPersonalXPRequirementForLevel(std::int32_t level) { return MemberOf(level).xp; }
std::int32_t ConfigData::GetClanPersonalGemCostForLevel(std::int32_t level) { return MemberOf(level).gems; }
float ConfigData::GetClanXPMultiplierFromMemberLevel(std::int32_t level) { return MemberOf(level).xpFactor; }
float ConfigData::GetClanNetherEndBonusMultiplierFromMemberLevel(std::int32_t level) {
    return MemberOf(level).netherFactor;
}
float ConfigData::GetClanFishRecyclerBonusMultiplierFromMemberLevel(std::int32_t level) {
    return MemberOf(level).fishFactor;
}
float ConfigData::GetClanTreeGrowthTimeMultiplierFromMemberLevel(std::int32_t level) {
    return MemberOf(level).growthFactor;
}
std::int32_t ConfigData::GetClanDailyGemBonusFromMemberLevel(std::int32_t level) {
    return IsLevel(level) ? 50 * level : 0;
}
std::int32_t ConfigData::GetClanExtraVAESlotsFromMemberLevel(std::int32_t level) {
    return MemberOf(level).auctionSlots;
}

bool ConfigData::IsClanExpression(AnimationNames expression) {
    return GetClanMemberLevelRequirementForExpression(expression) > 0;
}
std::int32_t ConfigData::GetClanMemberLevelRequirementForExpression(AnimationNames expression) {
    switch (expression) {
        case AnimationNames::ThisWay: return 1;
        case AnimationNames::Cheer: return 4;
        case AnimationNames::Cuteness: return 7;
        case AnimationNames::MeGusta: return 10;
        default: return 0;
    }
}

// --- Ranks

bool ConfigData::IsInviteAllowedForClanMemberRank(ClanMemberRank rank) { return rank > Veteran; }
bool ConfigData::IsKickAllowedForClanMemberRank(ClanMemberRank kicker, ClanMemberRank target) {
    return kicker > Veteran && target < kicker;
}
bool ConfigData::IsPromoteAllowedForClanMemberRank(ClanMemberRank promoting, ClanMemberRank other) {
    return promoting >= CoLeader && other > None && other < promoting;
}
bool ConfigData::IsDemoteAllowedForClanMemberRank(ClanMemberRank demoting, ClanMemberRank other) {
    return demoting >= CoLeader && other != Rookie && other < demoting;
}
bool ConfigData::IsClanInfoEditAllowedForClanMemberRank(ClanMemberRank rank) { return rank > Elder; }
bool ConfigData::IsClanLevelUpAllowedForClanMemberRank(ClanMemberRank rank) { return rank > Elder; }
bool ConfigData::IsClanMemberInfoLookUpAllowedForClanMemberRank(ClanMemberRank rank, ClanMemberRank other) {
    return rank > Veteran && other > None;
}
