// The card game's seasons and leagues. A season begins on the first of every month at 8:00 UTC and lasts 22 days.
#pragma once
#include "base/Time.h"
#include "model/player/CollectionCardData.h"

namespace CardSeasonData {
DateTime GetSeasonStart(DateTime now);  // the smallest time between seasons
std::int64_t GetCurrentSeasonStartTimeTicks();
bool IsCardSeasonRunning();
bool IsBattleHourActive();  // the server announces these

CardLeagues GetCardLeagueFromRating(int rating);  // None for a negative one
int GetCardLeagueMinRating(CardLeagues league);
// Beginners lose nothing. Who has reached the second league never falls out of it, nor anybody out of the highest one.
int GetRatingAfterMatch(int rating, int change);
int GetDustRewardForReachingLeagueFirstTime(CardLeagues league);
constexpr int GetDustRewardForWinningSeasonMatch() { return 1; }
}  // namespace CardSeasonData
