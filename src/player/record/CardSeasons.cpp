// The player's standing in the card game's season, and what others see of it before a match.
#include "base/Log.h"
#include "data/CardSeasonData.h"
#include "player/record/PlayerData.h"

// A start below 1 means that no season has been played since the data was cleared; the rating is
// then not looked at.
CardLeagues PlayerData::GetCardLeague() const {
    return cardSeasonStartTimestamp < 1 ? CardLeagues::None : CardSeasonData::GetCardLeagueFromRating(cardSeasonRating);
}

// Returns the rating after the match, or -1 without any change while no season runs.
int PlayerData::AdjustCardSeasonRating(int amount) {
    if (!CardSeasonData::IsCardSeasonRunning()) return -1;
    const CardLeagues before = CardSeasonData::GetCardLeagueFromRating(cardSeasonRating);
    const std::int64_t season = CardSeasonData::GetCurrentSeasonStartTimeTicks();
    if (cardSeasonStartTimestamp != season) {  // the first match of a new one
        // The league carried into the season counts as already reached, so only climbing above it
        // brings dust.
        cardSeasonBestLeagueThisSeason = before;
        cardSeasonStartTimestamp = season;
        cardSeasonWinStreak = 0;
    }
    const int rating = CardSeasonData::GetRatingAfterMatch(cardSeasonRating, amount);
    // Comes after the season's fields are renewed, so a first match that leaves the rating alone
    // still opens the season.
    if (rating == cardSeasonRating) return rating;

    LogInfo("{} AdjustCardSeasonRating set from {} to {}", playerId, cardSeasonRating, rating);
    cardSeasonRating = rating;
    const CardLeagues now = CardSeasonData::GetCardLeagueFromRating(rating);
    // The best league never sinks here, so falling back and climbing again pays nothing. A jump
    // over several leagues pays only for the one reached.
    if (now > cardSeasonBestLeagueThisSeason) {
        cardSeasonBestLeagueThisSeason = now;
        AddCardDust(CardSeasonData::GetDustRewardForReachingLeagueFirstTime(now));
    }
    return rating;
}

// Leaves the rating alone. In a new season AdjustCardSeasonRating has to run first, as it sets the
// streak to 0 and would wipe out this win.
void PlayerData::CardSeasonGameWon() {
    cardSeasonWinStreak++;
    cardGameSkillLevel++;
    AddCardDust(CardSeasonData::GetDustRewardForWinningSeasonMatch());
}

// With the start at 0, GetCardLeague gives None until a match is counted again. The skill level
// and the dust already earned stay.
void PlayerData::ClearCardSeasonData() {
    cardSeasonBestLeagueThisSeason = CardLeagues::None;
    cardSeasonStartTimestamp = 0;
    cardSeasonRating = cardSeasonWinStreak = 0;
}

// ---------------------------------------------------------------------------------------------------------- statistics

void PlayerData::GenerateMultiplayerMinigameStatistics() {
    cardGameBasicDeckValue = CalculateCardDeckValue(CardDeckType::Basic);
    cardGameAdvancedDeckValue = CalculateCardDeckValue(CardDeckType::Advanced);
}

// Takes the order that GetMultiplayerMinigameStatistics writes: skill, basic deck, advanced deck.
// Missing entries count as 0, so the empty list it sends for three zeros reads back correctly.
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
