// The card game's seasons and leagues. A season begins on the first of every month at 8:00 UTC and lasts 22 days. Every
// third day is one of battle: its four hours of battle begin six hours apart, and only then the season's matches are
// played.
#pragma once
#include <vector>

#include "base/Time.h"
#include "model/config/CardTypes.h"
#include "model/player/CollectionCardData.h"
#include "model/world/BlockType.h"

// What a player has become over all seasons. Legends climb on: each tier is a rank of its own.
struct CardRank {
    PlayerRanks rank = PlayerRanks::Novice;
    int tier = 0;  // of a legend, from 1
    constexpr auto operator<=>(const CardRank&) const = default;
};

namespace CardSeasonData {
DateTime GetSeasonStart(DateTime now);  // the smallest time between seasons
DateTime GetSeasonEnd(DateTime start);
DateTime GetNextSeasonStart(DateTime now);  // also while one runs
DateTime GetLastSeasonStart(DateTime now);  // of the one that is over; the smallest time before the first one's end
DateTime GetBattleHourEnd(DateTime now);    // the smallest time outside of one
DateTime GetNextBattleHourStart(DateTime now);
std::int64_t GetCurrentSeasonStartTimeTicks();
bool IsCardSeasonRunning();
bool IsBattleHourActive();

CardLeagues GetCardLeagueFromRating(int rating);  // None for a negative one
int GetCardLeagueMinRating(CardLeagues league);
int GetCardLeagueMaxRating(CardLeagues league);  // where the next one begins; 0 for the highest
// Beginners lose nothing. Who has reached the second league never falls out of it, nor anybody out of the highest one.
int GetRatingAfterMatch(int rating, int change);
int GetDustRewardForReachingLeagueFirstTime(CardLeagues league);
struct Prize {
    BlockType pack;
    int amount;
};
std::vector<Prize> GetEndRewards(CardLeagues league);  // when the season is over
constexpr int GetDustRewardForWinningSeasonMatch() { return 1; }
inline constexpr int winsForBonus = 3;  // in a row

CardRank GetCardPlayerRankFromScore(int score);
int GetCardPlayerRankMinScore(CardRank rank);
}  // namespace CardSeasonData
