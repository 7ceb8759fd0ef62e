#include "model/data/CardSeasonData.h"

#include <algorithm>

#include "base/Numbers.h"
#include "model/transport/BrindleTime.h"

namespace {
struct League {
    int minRating, dust;
};
constexpr League leagues[] = {{0, 0},     {0, 0},     {100, 5},   {200, 5},   {400, 5},  {600, 10},
                              {1000, 10}, {1400, 10}, {2200, 15}, {3000, 15}, {4400, 25}};

League LeagueOf(CardLeagues league) {
    return std::size_t(league) < std::size(leagues) ? leagues[std::size_t(league)] : League{};
}
}  // namespace

DateTime CardSeasonData::GetSeasonStart(DateTime now) {
    const DateTime first = DateTime::FromDate(2021, 9, 1, 8), start = DateTime::FromDate(now.Year(), now.Month(), 1, 8);
    const bool isRunning = now >= first && now >= start && now - start <= TimeSpan::FromDays(22);
    return isRunning ? start : DateTime();
}
std::int64_t CardSeasonData::GetCurrentSeasonStartTimeTicks() { return GetSeasonStart(BrindleTime::Get()).ticks; }
bool CardSeasonData::IsCardSeasonRunning() { return GetCurrentSeasonStartTimeTicks() != 0; }

CardLeagues CardSeasonData::GetCardLeagueFromRating(int rating) {
    int league = 0;
    while (league + 1 < int(std::size(leagues)) && leagues[league + 1].minRating <= rating) league++;
    return CardLeagues(league);
}
int CardSeasonData::GetCardLeagueMinRating(CardLeagues league) { return LeagueOf(league).minRating; }
int CardSeasonData::GetCardLeagueMaxRating(CardLeagues league) {
    return league == CardLeagues::None ? 0 : LeagueOf(CardLeagues(int(league) + 1)).minRating;
}
int CardSeasonData::GetRatingAfterMatch(int rating, int change) {
    using enum CardLeagues;
    const CardLeagues league = GetCardLeagueFromRating(rating);
    if (change == 0 || (change < 0 && league <= Wood)) return rating;
    const int least = league < Stone ? 0 : GetCardLeagueMinRating(league == Diamond ? Diamond : Stone);
    return std::max(Clamped<std::int32_t>(std::int64_t(rating) + change), least);
}
int CardSeasonData::GetDustRewardForReachingLeagueFirstTime(CardLeagues league) { return LeagueOf(league).dust; }

namespace {
constexpr int rankScores[] = {0, 50, 100, 150, 300, 600, 1200, 4800}, scoreOfTier = 4800;
}
CardRank CardSeasonData::GetCardPlayerRankFromScore(int score) {
    if (score >= rankScores[int(PlayerRanks::Legend)]) return {PlayerRanks::Legend, score / scoreOfTier};
    int rank = 0;
    while (rankScores[rank + 1] <= score) rank++;
    return {PlayerRanks(rank), 0};
}
int CardSeasonData::GetCardPlayerRankMinScore(CardRank rank) {
    return rank.rank == PlayerRanks::Legend ? std::max(rank.tier, 1) * scoreOfTier : rankScores[int(rank.rank)];
}
