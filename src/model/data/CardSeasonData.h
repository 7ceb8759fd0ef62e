// The card game's seasons and leagues. A season begins on the first of every month at 8:00 UTC and lasts 22 days.
#pragma once
#include "base/Time.h"
#include "model/config/CardTypes.h"
#include "model/player/CollectionCardData.h"

// What a player has become over all seasons. Legends climb on: each tier is a rank of its own.
struct CardRank {
    PlayerRanks rank = PlayerRanks::Novice;
    int tier = 0;  // of a legend, from 1
    constexpr auto operator<=>(const CardRank&) const = default;
};

namespace CardSeasonData {
DateTime GetSeasonStart(DateTime now);  // the smallest time between seasons
std::int64_t GetCurrentSeasonStartTimeTicks();
bool IsCardSeasonRunning();
bool IsBattleHourActive();  // the server announces these

CardLeagues GetCardLeagueFromRating(int rating);  // None for a negative one
int GetCardLeagueMinRating(CardLeagues league);
int GetCardLeagueMaxRating(CardLeagues league);  // where the next one begins; 0 for the highest
// Beginners lose nothing. Who has reached the second league never falls out of it, nor anybody out of the highest one.
int GetRatingAfterMatch(int rating, int change);
int GetDustRewardForReachingLeagueFirstTime(CardLeagues league);
constexpr int GetDustRewardForWinningSeasonMatch() { return 1; }

CardRank GetCardPlayerRankFromScore(int score);
int GetCardPlayerRankMinScore(CardRank rank);
}  // namespace CardSeasonData
