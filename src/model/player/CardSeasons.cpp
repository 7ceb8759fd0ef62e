// The player's standing in the card game's season, and what others see of it before a match.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "model/data/CardSeasonData.h"
#include "model/player/PlayerData.h"
#include "model/player/RecordValues.h"

CardLeagues PlayerData::GetCardLeague() const {
    return cardSeasonStartTimestamp < 1 ? CardLeagues::None : CardSeasonData::GetCardLeagueFromRating(cardSeasonRating);
}

int PlayerData::AdjustCardSeasonRating(int amount) {
    if (!CardSeasonData::IsCardSeasonRunning()) return -1;
    const CardLeagues before = CardSeasonData::GetCardLeagueFromRating(cardSeasonRating);
    const std::int64_t season = CardSeasonData::GetCurrentSeasonStartTimeTicks();
    if (cardSeasonStartTimestamp != season) {  // the first match of a new one
        cardSeasonBestLeagueThisSeason = before;
        cardSeasonStartTimestamp = season;
        cardSeasonWinStreak = 0;
    }
    if (amount == 0 || (amount < 0 && before == CardLeagues::Wood)) return cardSeasonRating;

    const int rating = CardSeasonData::GetRatingAfterMatch(cardSeasonRating, amount);
    LogInfo("{} AdjustCardSeasonRating set from {} to {}", playerId, cardSeasonRating, rating);
    cardSeasonRating = rating;
    const CardLeagues now = CardSeasonData::GetCardLeagueFromRating(rating);
    if (now > cardSeasonBestLeagueThisSeason) {
        cardSeasonBestLeagueThisSeason = now;
        const int dust = CardSeasonData::GetDustRewardForReachingLeagueFirstTime(now);
        AddCardDust(dust);
        LogInfo("{} AdjustCardSeasonRating adding dust for reaching league {} {}", playerId, NameOf(now), dust);
    }
    return rating;
}

void PlayerData::CardSeasonGameWon() {
    cardSeasonWinStreak = Plus(cardSeasonWinStreak, 1);
    cardGameSkillLevel = Plus(cardGameSkillLevel, 1);
    const int dust = CardSeasonData::GetDustRewardForWinningSeasonMatch();
    AddCardDust(dust);
    LogInfo("{} CardSeasonGameWon adding dust for winning a match: {} Streak: {}", playerId, dust, cardSeasonWinStreak);
}

void PlayerData::ClearCardSeasonData() {
    cardSeasonBestLeagueThisSeason = CardLeagues::None;
    cardSeasonStartTimestamp = 0;
    cardSeasonRating = cardSeasonWinStreak = 0;
    LogInfo("{} ClearCardSeasonData called", playerId);
}

// ---------------------------------------------------------------------------------------------------------- statistics

void PlayerData::GenerateMultiplayerMinigameStatistics() {
    cardGameBasicDeckValue = CalculateCardDeckValue(CardDeckType::Basic);
    cardGameAdvancedDeckValue = CalculateCardDeckValue(CardDeckType::Advanced);
}

void PlayerData::SetMultiplayerMinigameStatistics(const std::vector<std::int32_t>& statistics) {
    const auto at = [&](std::size_t index) { return index < statistics.size() ? statistics[index] : 0; };
    cardGameSkillLevel = at(0);
    cardGameBasicDeckValue = at(1);
    cardGameAdvancedDeckValue = at(2);
}

std::vector<std::int32_t> PlayerData::GetMultiplayerMinigameStatistics() const {
    if (cardGameSkillLevel == 0 && cardGameBasicDeckValue == 0 && cardGameAdvancedDeckValue == 0) return {};
    return {cardGameSkillLevel, cardGameBasicDeckValue, cardGameAdvancedDeckValue};
}

bool PlayerData::CanSendMultiplayerMinigameRequest() const {
    return IsCardDeckComplete(CardDeckType::Advanced) || IsCardDeckComplete(CardDeckType::Basic);
}
