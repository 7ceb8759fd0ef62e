#include <gtest/gtest.h>

#include "model/config/TimeStamps.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Clans.h"
#include "model/config/rules/Hits.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlayerRules.h"
#include "model/config/rules/Prices.h"
#include "model/player/PlayerEnums.h"

using namespace ConfigData;
using enum BlockType;

TEST(Prices, TimeCostsGemsInterpolatedBetweenFixedPoints) {
    const std::pair<int, int> cases[] = {{0, 0},        {1, 1},          {60, 1},         {61, 10},    {100, 12},
                                         {414, 29},     {768, 48},       {3600, 200},     {3601, 200}, {7200, 304},
                                         {86400, 2600}, {604800, 10000}, {1209600, 18633}};
    for (const auto& [seconds, gems] : cases) EXPECT_EQ(CalculateTimeToGems(seconds), gems) << seconds;
}

TEST(Prices, AuctionFeesRoundAsTheServerDoes) {
    const std::pair<int, int> commissions[] = {{1, 1}, {14, 1}, {15, 2}, {25, 2}, {35, 4}, {100, 10}};
    for (const auto& [price, fee] : commissions) EXPECT_EQ(GetCurrentAuctionCommissionForPrice(price), fee) << price;
    EXPECT_EQ(GetCurrentAuctionCommissionForPriceWithDiscount(25, 0), 3);
    EXPECT_EQ(GetCurrentAuctionCommissionForPriceWithDiscount(100, 0.05), 5);
    EXPECT_EQ(GetMinimumAuctionPrice(), 2);
    const std::pair<int, int> deposits[] = {{10, 1}, {100, 3}, {20'000, 500}};
    for (const auto& [price, deposit] : deposits) EXPECT_EQ(GetDefaultAuctionDepositForPrice(price, 0), deposit);
}

TEST(Prices, GemsSplitFromTheLargestKind) {
    EXPECT_EQ(SplitGemValueToGems(178), (std::array<std::int32_t, 5>{3, 1, 1, 1, 1}));
    EXPECT_EQ(GetBankSlotAmountCost(45), 128250);
    EXPECT_EQ(GetNextBankSlotsAmount(47), 0);
    EXPECT_EQ(GetNextBankSlotsAmount(45), 50);
}

TEST(Levels, FollowTheTotalsUpToTheLargestAmount) {
    const std::pair<int, int> xp[] = {{-1, 0}, {0, 1}, {599, 1}, {600, 2}, {1800, 3}, {2'147'483'647, 2675}};
    for (const auto& [amount, level] : xp) EXPECT_EQ(GetXPLevel(amount), level) << amount;
    EXPECT_EQ(GetExperienceLevel(49), 1);
    EXPECT_EQ(GetExperienceLevel(150), 3);
    EXPECT_EQ(GetXPAmountFromCurrentLevelToNextLevel(10), 6000);
    const std::pair<int, int> rewards[] = {{1, 0},      {2, 50},     {10, 100},   {169, 1600},
                                           {170, 1800}, {199, 2200}, {200, 2500}, {201, 0}};
    for (const auto& [level, gems] : rewards) EXPECT_EQ(GetXPLevelGemReward(level), gems) << level;
}

TEST(Locks, DecayWhenTheirOwnerStaysAway) {
    const DateTime then = DateTime::FromDate(2024, 1, 1);
    EXPECT_FALSE(IsLockDecayed("somebody", LockWorld, then, then.AddDays(365)));
    EXPECT_TRUE(IsLockDecayed("somebody", LockWorld, then, then.AddDays(365).AddSeconds(1)));
    EXPECT_TRUE(IsLockDecayed("somebody", LockSmall, then, then.AddDays(91)));
    EXPECT_FALSE(IsLockDecayed("somebody", LockClan, then, then.AddDays(4000)));
    EXPECT_FALSE(IsLockDecayed("666", LockWorld, then, then.AddDays(4000)));
    EXPECT_TRUE(CanFactionUseBlock(PortalFactionDark, ClanFaction::Dark));
    EXPECT_FALSE(CanFactionUseBlock(PortalFactionDark, ClanFaction::Light));
    EXPECT_FALSE(CanFactionUseBlock(LockBattleFaction, ClanFaction::None));
}

TEST(Clans, RanksMayOnlyChangeLowerOnes) {
    using enum ClanMemberRank;
    EXPECT_TRUE(IsPromoteAllowedForClanMemberRank(CoLeader, Elder));
    EXPECT_FALSE(IsPromoteAllowedForClanMemberRank(CoLeader, CoLeader));
    EXPECT_FALSE(IsPromoteAllowedForClanMemberRank(Leader, None));
    EXPECT_FALSE(IsDemoteAllowedForClanMemberRank(Leader, Rookie));
    EXPECT_TRUE(IsKickAllowedForClanMemberRank(Elder, Veteran));
    EXPECT_FALSE(IsKickAllowedForClanMemberRank(Elder, Elder));
}

TEST(TimeStamps, WeeksBeginOnTheMonthsFirstMonday) {
    const std::tuple<int, int, int, int> cases[] = {{2024, 1, 1, 1}, {2024, 1, 7, 1}, {2024, 1, 8, 2}, {2024, 1, 31, 5},
                                                    {2024, 2, 1, 5}, {2024, 2, 5, 1}, {2024, 3, 3, 4}, {2023, 1, 1, 4}};
    for (const auto& [year, month, day, week] : cases)
        EXPECT_EQ(GetWeekNumberOfMonth(DateTime::FromDate(year, month, day, 23)), week) << year << month << day;
    EXPECT_EQ(GetTimeStampSinceEpoch(DateTime::FromDate(1970, 1, 1) - TimeSpan::FromSeconds(0.5)), 0);
    EXPECT_EQ(GetDateTimeFromTimeStampSinceEpoch(86400), DateTime::FromDate(1970, 1, 2));
}
