// Player documents as a server sends them. Their times count from Saturday, 18 January 2025, 00:00.
#pragma once
#include "tests/support/HandWritten.h"

namespace HandWritten {
constexpr std::int64_t Day(int days) { return 638'727'552'000'000'000 + days * 864'000'000'000; }
constexpr std::int32_t DayInSeconds(int days) { return 1'737'158'400 + days * 86'400; }
inline Bytes Stack(std::int32_t key, std::int16_t amount) {
    return Join({LittleEndian(key, 4), LittleEndian(amount, 2)});
}

// Only the keys that are required.
inline Entries Newcomer() {
    return {{"gems", 0}, {"slots", 20}, {"inv", Binary({})}, {"tutorialQuestCompleteState", true}};
}

// A moderator who has tried everything: each key has a value that differs from a new record's.
inline Entries Veteran() {
    const Value pickaxe =
        Document({{"inventoryClass", "WeaponPickAxeInventoryData"}, {"inventoryBlockType", 53}, {"durability", 4321}});
    const Value kite = Document({{"inventoryClass", "FamiliarKite1AInventoryData"},
                                 {"inventoryBlockType", 4347},
                                 {"name", "Gale"},
                                 {"isNameChanged", true},
                                 {"dateOfBirthTicks", Day(-90)},
                                 {"level", 4},
                                 {"foodEaten", 17}});
    const auto offer = [](int type, int status) {
        return Document({{"LimitedOfferTypeKey", type},
                         {"LimitedOfferStatusKey", status},
                         {"ReminderTimeKey", Date(DayInSeconds(-1) * std::int64_t(1000))},
                         {"EndTimeKey", Date(DayInSeconds(5) * std::int64_t(1000))}});
    };
    // clang-format off
    return {
        // What everybody may know
        {"spots", List({0, 38, 39, 40, 0, 42, 44, 45, 46, 43, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 517, 0, 0, 53})},
        {"fam", 4347}, {"famName", "Gale"}, {"isFamMaxLvl", true}, {"pCosT", 0}, {"pCosET", Day(-2)},
        {"faceAnim", 11}, {"skin", 3}, {"skinBO", 4}, {"gender", 1}, {"countryCode", 246},
        {"accountAge", Day(-400)}, {"VIPendTime", Day(3)}, {"playerAdminStatusKey", 1}, {"pT", true},
        {"showOnlineStatus", false}, {"showLocation", false}, {"experienceAmount", 150}, {"xpAmount", 114'000},
        {"statistics", List({5, 6, 7})}, {"pEffs", 9}, {"ll", 18}, {"aPk2", List({0, 22})},
        {"bf", 2304}, {"bfE", Day(1)},
        {"cMR", 4}, {"cF", 2}, {"cN", "Moles"}, {"cT", "MOL"}, {"cID", 77}, {"cL", 5}, {"cmL", 3}, {"cXP", 1200},
        {"ct", 80'000}, {"cG", 650}, {"cJ", DayInSeconds(-10)},
        // Holdings: 40 soil, 7 of its seeds, the pickaxe and the kite
        {"gems", 1234}, {"bcs", 56}, {"slots", 35}, {"bs", 10}, {"belt1", 0x02000001},
        {"inv", Binary(Join({Stack(0x00000001, 40), Stack(0x02000001, 7), Stack(0x05000035, 1), Stack(0x0A0010FB, 1)}))},
        {"invData", Document({{"any", pickaxe}, {"other", kite}})},
        // Settings and times
        {"tutorialState", 3}, {"cameraZoomLevel", 3}, {"cZV", 0.75}, {"nameChangeCounter", 2}, {"terms", false},
        {"normalClaimTime", Day(-3)}, {"vipClaimTime", Day(-4)}, {"hasClaimedAdditional", true},
        {"nextdailyBonusGiveAwayKey", Day(4)}, {"nCG", Day(5)}, {"nextNormalDailyBonusClaimKey", Day(6)},
        {"nextVIPDailyBonusClaimKey", Day(7)}, {"nextDailyAdsRefreshTimeKey", Day(8)},
        {"nextDailyPvpRewardsRefreshTimeKey", Day(9)}, {"FPCKey", Day(-5)}, {"WGtKey", Day(10)}, {"LW", Day(11)},
        {"adminGhostModeKey", true}, {"adminUndercoverModeKey", true}, {"adminUndercoverModeNameKey", "Nobody"},
        {"adminSummonModeKey", false}, {"aIP", true}, {"aKT", false}, {"adminNoobModeKey", false},
        // Activities
        {"ad", std::int64_t(0x81'02'03'04'05'FF'FF'FF)}, {"dPvP", 6}, {"JR", 9}, {"JRk", 300}, {"wlA", List({2})},
        {"Bv", 24}, {"BTv", 61}, {"BLV", Day(-6)},
        {"mBS", Document({{"0", List({1, 3, 58, 10, 53, int(pickaxe.bytes.size())})}, {"1", List({53})},
                          {"2", Binary(pickaxe.bytes)}, {"3", "ANNA"}, {"4", "a1"}, {"5", Day(-6)}, {"6", "THEME"},
                          {"7", 2}, {"8", "MOL"}})},
        {"fE", DayInSeconds(1)}, {"fR", std::int64_t(0b100)}, {"fC", 1}, {"fCe", Day(6)}, {"pE", DayInSeconds(2)},
        // Progress
        {"playerAmounts", List({2})}, {"instructionStates", Binary({1, 0, 2, 1, 1, 1, 1, 1, 1, 1, 1, 1})},
        {"achievementCurrentValues", List({2, 30'000})}, {"achievementsCompletedStates", Binary({0, 2})},
        {"achievementRewardsClaimed", Binary({0, 1})},
        {"questListCountKey", 2}, {"questCurrentIDKey", List({"Nobody", "Leprechaun1"})},
        {"questCurrentPhaseKey", List({3, 0})},
        {"dailyQuestIdListKey", List({"", "breaksoil"})}, {"dailyQuestNextAvailListKey", List({Day(1)})},
        {"previousThreeDailyQuestIdsKey", List({"plant"})},
        {"breaksoilcurrentStep", 0}, {"breaksoiltrackQuestStepProgress", List({12})},
        {"CQi", List({0, 0, 1})}, {"CQn", List({Day(0), Day(2)})}, {"CQ3", List({1})},
        {"tutorialQuestCompleteState", false}, {"tutorialIDListKey", List({"Tutorial11"})},
        {"faceExpressionListIDKey", List({9, 10, 11, 12, 13, 47, 48, 49, 50, 76, 52, 53})},
        {"boughtExpressionsListKey", List({12})},
        // Shop and seen versions
        {"alreadyBoughtOneTimeItemsKey", List({"Kit"})}, {"starter", true}, {"lI", 3}, {"lTi", Day(-7)},
        {"limitedOffersKey", Document({{"Count", 3}, {"L0", offer(14, 1)}, {"L2", offer(2, 2)}})},
        {"limitedOffersUsedKey", Document({{"Count", 1}, {"L0", offer(1, 3)}})},
        {"fsiI", Document({{"Count", 1}, {"L0", 2}})}, {"rps", List({0, 0b10})},
        {"gV", List({4, -1, 1})}, {"vV", List({3, 7, 99, 1, 4})}, {"iV", List({0, 8})},
        // Cards
        {"cc", List({0x0A0101, 0x0B0300})}, {"cdB", List({0x0B0200})}, {"cdA", List({0x0A0101})},
        {"cGFee", false}, {"cGBee", false}, {"Dust", 90}, {"cBU", List({0b100})}, {"sCB", 2},
        {"c", Day(-17)}, {"i", List({650, 2, 5})}, {"sl", 13}};
    // clang-format on
}
}  // namespace HandWritten
