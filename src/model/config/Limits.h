// Largest amounts and distances, and the levels at which features open.
#pragma once
#include <cstdint>

namespace ConfigData {
inline constexpr std::int32_t playerMaxAmount = 50, maxCollectableAmountInWorld = 1500,
                              maxCollectableInstantiateAmount = 2000, maxCollectableAmountInMapPoint = 30,
                              experienceMaxLevel = 350, xpMaxLevel = 200, maxNameChangeCount = 1, familiarMaxLevel = 5,
                              maxChatLines = 64, chatCharacterLimit = 128, maxEmojisPerMessage = 10,
                              minTimeBetweenFRQMessages = 10, trapMaxSyncIndex = 4, maxDailyGemAds = 5,
                              maxDailyAdTVAds = 5, maxDailyAds = 10, maxFaceExpressionCount = 5,
                              maxBodyExpressionCount = 5, maxFishermanCountInOneSpot = 1,
                              lockRightsMaxPlayerAmount = 50, favoriteWorldListMaxCount = 100,
                              maxFireworksAmountInWorld = 20, maxCharsPerSign = 120, jetRaceRacesFreeAmount = 3,
                              playerMinDeathCount = 1, playerMaxDeathCount = 100, playerDefaultDeathCount = 3,
                              jetRacesADay = 10, jetRacesADayForVIPs = 12, clanMaxLevel = 10, passwordMaxLength = 15,
                              spawnerMaxShare = 100;
inline constexpr std::int16_t maxItemsPerSlot = 999;
inline constexpr std::int32_t emojiTagLength = 27;  // an emoji is sent and stored as a tag

// Auctions, trades, donations, votes and decks. The trade screens have a slot for each stack.
inline constexpr std::int32_t auctionSlots = 3, auctionMoreSlotsForVIPs = 2, auctionMaxMinutes = 3 * 24 * 60,
                              auctionDaysToCollect = 30, tradeMaxStacks = 4, maxDonationsOfOnePlayer = 3,
                              contestVotesADay = 25,
                              contestVotesForOne = 25;  // the votes to cast for one more on the player's own entry
struct DeckLimits {
    std::int32_t cards, power;
};
inline constexpr DeckLimits basicDeck{20, 50}, advancedDeck{30, 100};

// Lists that the server sends
inline constexpr std::int32_t auctionPageSize = 20, worldHologramPageSize = 20, contestWinnersPageSize = 10,
                              cardSeasonMaxStandings = 100;

inline constexpr float maxFriends = 100, maxFriendRequests = 5;

// Reach in tiles. The blocks table raises weaponMaxRange to the farthest of any item.
inline constexpr std::int32_t weaponMinRange = 1, worldItemUpdateMaxRange = 3;
inline std::int32_t weaponMaxRange = 2;
inline std::int32_t perkBuilderRange = 2;  // while the builder perk is active

inline constexpr std::int32_t worldLockTradeExperienceLevelLimit = 10, worldRatingExperienceLevelLimit = 20,
                              frqMessageExperienceLevelLimit = 30, xmasCalendarExperienceLevelLimit = 20,
                              globalMessageExperienceLevelLimit = 25, clanLeaderXPLevelLimit = 25;

// Factors of the experience needed for a level.
inline constexpr std::int32_t experienceAmountFormulaFactor = 50, xpAmountFormulaFactor = 60;
}  // namespace ConfigData
