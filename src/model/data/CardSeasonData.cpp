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

namespace {
const DateTime firstSeason = DateTime::FromDate(2021, 9, 1, 8);
constexpr int seasonDays = 22, battleDays = 8, daysBetweenBattles = 3, battlesPerDay = 4, hoursBetweenBattles = 6;

DateTime StartInMonthOf(DateTime now, int monthsLater = 0) {
    const int month = now.Year() * 12 + now.Month() - 1 + monthsLater;
    return DateTime::FromDate(month / 12, month % 12 + 1, 1, 8);
}
DateTime BattleHour(DateTime seasonStart, int index) {
    return seasonStart + TimeSpan::FromHours(24 * daysBetweenBattles * (index / battlesPerDay) +
                                             hoursBetweenBattles * (index % battlesPerDay));
}
}  // namespace

DateTime CardSeasonData::GetSeasonStart(DateTime now) {
    const DateTime start = StartInMonthOf(now);
    return now >= firstSeason && now >= start && now <= GetSeasonEnd(start) ? start : DateTime();
}
DateTime CardSeasonData::GetSeasonEnd(DateTime start) { return start.AddDays(seasonDays); }
DateTime CardSeasonData::GetNextSeasonStart(DateTime now) {
    const DateTime thisMonth = StartInMonthOf(now);
    return now < firstSeason ? firstSeason : now < thisMonth ? thisMonth : StartInMonthOf(now, 1);
}
DateTime CardSeasonData::GetLastSeasonStart(DateTime now) {
    const DateTime thisMonth = StartInMonthOf(now);
    const DateTime last = now > GetSeasonEnd(thisMonth) ? thisMonth : StartInMonthOf(now, -1);
    return last < firstSeason ? DateTime() : last;
}
DateTime CardSeasonData::GetBattleHourEnd(DateTime now) {
    const DateTime season = GetSeasonStart(now);
    if (season == DateTime()) return {};
    for (int i = 0; i < battleDays * battlesPerDay; i++) {
        const DateTime start = BattleHour(season, i), end = start + TimeSpan::FromHours(1);
        if (now >= start && now <= end) return end;
    }
    return {};
}
DateTime CardSeasonData::GetNextBattleHourStart(DateTime now) {
    const DateTime season = GetSeasonStart(now);
    for (int i = 0; i < battleDays * battlesPerDay && season != DateTime(); i++)
        if (BattleHour(season, i) > now) return BattleHour(season, i);
    return GetNextSeasonStart(now);
}
std::int64_t CardSeasonData::GetCurrentSeasonStartTimeTicks() { return GetSeasonStart(BrindleTime::Get()).ticks; }
bool CardSeasonData::IsCardSeasonRunning() { return GetCurrentSeasonStartTimeTicks() != 0; }
bool CardSeasonData::IsBattleHourActive() { return GetBattleHourEnd(BrindleTime::Get()) != DateTime(); }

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

std::vector<CardSeasonData::Prize> CardSeasonData::GetEndRewards(CardLeagues league) {
    using enum BlockType;
    static const std::vector<Prize> prizes[] = {
        {},
        {{CardPackBasic, 1}},
        {{CardPackBasic, 1}, {CardPackUncommonOne, 1}},
        {{CardPackBasic, 1}, {CardPackUncommonOne, 2}},
        {{CardPackBasic, 1}, {CardPackUncommonOne, 3}, {Card157GoldConsumable, 1}},
        {{CardPackBasic, 1}, {CardPackRareOne, 1}, {Card158GoldConsumable, 1}},
        {{CardPackBasic, 2}, {CardPackRareOne, 2}, {Card159GoldConsumable, 1}},
        {{CardPackBasic, 2}, {CardPackUltraRareOne, 1}, {Card160GoldConsumable, 1}},
        {{CardPackBasic, 2}, {CardPackUltraRareOne, 2}, {Card161GoldConsumable, 1}},
        {{CardPackBasic, 2}, {CardPackLegendaryOne, 1}, {Card162GoldConsumable, 1}},
        {{CardPackBasic, 3}, {CardPackGoldenLegendaryOne, 1}, {Card163GoldConsumable, 1}}};
    return std::size_t(league) < std::size(prizes) ? prizes[std::size_t(league)] : std::vector<Prize>();
}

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
