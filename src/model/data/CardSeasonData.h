// The card game's seasons and leagues. A season begins on the first of every month at 8:00 UTC and lasts 22 days. Every
// third day has four battle hours, which begin six hours apart; season matches are only played then.
#pragma once
#include <vector>

#include "base/Time.h"
#include "model/config/CardTypes.h"
#include "model/player/CollectionCardData.h"
#include "model/world/BlockType.h"

// A player's rank over all seasons. Legends have tiers, each of which counts as a rank.
struct CardRank {
    PlayerRanks rank = PlayerRanks::Novice;
    int tier = 0;  // of a legend, from 1
    constexpr auto operator<=>(const CardRank&) const = default;
};

namespace CardSeasonData {
DateTime GetSeasonStart(DateTime now);  // DateTime() between seasons
DateTime GetSeasonEnd(DateTime start);
DateTime GetNextSeasonStart(DateTime now);  // even while one is running
DateTime GetLastSeasonStart(DateTime now);  // of the last one that has ended; DateTime() if none has
DateTime GetBattleHourEnd(DateTime now);    // DateTime() outside battle hours
DateTime GetNextBattleHourStart(DateTime now);
std::int64_t GetCurrentSeasonStartTimeTicks();
bool IsCardSeasonRunning();
bool IsBattleHourActive();

CardLeagues GetCardLeagueFromRating(int rating);  // None for a negative one
int GetCardLeagueMinRating(CardLeagues league);
int GetCardLeagueMaxRating(CardLeagues league);  // where the next one begins; 0 for the highest
// Beginners lose nothing. Players can't drop out of the second league again, nor out of the highest one.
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
