// Prices, rates, and what a new player starts with.
#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "model/config/ItemTypes.h"
#include "model/world/BlockType.h"

struct ItemPack;
enum class FTUESoldItemID : std::int32_t;
enum class Gender : std::int32_t;

namespace ConfigData {
// In percent: the auction house's share of a sale, normally and during an event, and an event's discount on jet races.
inline constexpr std::int32_t auctionCommission = 10, auctionCommissionAtEvent = 7, jetRaceDiscountAtEvent = 25;
inline float auctionCurrentCommission = auctionCommission / 100.0f;  // unless the server says otherwise
inline constexpr std::int32_t shopAdWatchRewardInGems = 100, adTVAdWatchRewardInGems = 100;

inline constexpr std::int32_t globalMessagePrice = 2500,  // for a message to all worlds, in gems
    clanFoundingPrice = 200'000, contestEntryPrice = 1000, freezeGemPricePerDay = 2000,  // for a pet
    secretBaseLaboratoryEntryPrice = 20;                                                 // in blue particles
// The winner of the contest gets contestWinnersGems, and contestVotersGems for every contestVotersForMoreGems voters.
// One of the voters wins the same amount.
inline constexpr std::int32_t contestWinnersGems = 100'000, contestVotersGems = 10'000, contestVotersForMoreGems = 10;
inline constexpr std::int32_t boneDustOfRuin = 10;  // for a broken fossil

// How many of the smaller item make one of the larger.
inline constexpr std::int32_t shardConversionRate = 10, blueParticleConversionRate = 200,
                              worldLockPartConversionRate = 100, worldLockConversionRate = 100,
                              boneDustConversionRate = 100, netherSparkConversionRate = 100,
                              spraycanConversionRate = 100, bubblegumTokenBronzeConversionRate = 100,
                              bubblegumTokenSilverConversionRate = 100, miningNuggetBronzeConversionRate = 100,
                              miningNuggetSilverConversionRate = 100, miningNuggetGoldConversionRate = 100,
                              miningNuggetPlatinumConversionRate = 100, miningNuggetDarkConversionRate = 100,
                              jetRaceCrestConversionRate = 100, jetRaceIngredientConversionRate = 100;

// --- The colour-mixing machine: 43 colours, in the same order in all three lists
extern const std::array<BlockType, 43> colorOMatBlocks, colorOMatBlockBackgrounds, colorOMatBlockPlatforms;
std::int32_t GetItemBuyPriceInColorOMat(BlockType type, std::int32_t blockCount);  // in gems

// --- A new player
inline constexpr std::int32_t newPlayerGemsAmount = 250;
inline constexpr auto newPlayerInitBlock = BlockType::GemSoil, newPlayerInitSeed = BlockType::GemSoil,
                      newPlayerInitLock = BlockType::LockWorldNoob, newPlayerInitFertilizer = BlockType::Fertilizer,
                      newPlayerInitClothesFemale = BlockType::JumpsuitFemale,
                      newPlayerInitHatFemale = BlockType::HatJumpsuitFemale,
                      newPlayerInitClothesMale = BlockType::JumpsuitMale,
                      newPlayerInitHatMale = BlockType::HatJumpsuitMale,
                      newPlayerInitScroll = BlockType::ConsumableRedScroll;
struct NewPlayerInventoryItem {
    BlockType blockType;
    InventoryItemType inventoryItemType;
    std::int16_t amount;
};
std::vector<NewPlayerInventoryItem> GetNewPlayerInventoryItems(Gender gender);

// --- The shop
bool IsRebuyItemPack(const ItemPack& pack);  // offered again right after it was opened
bool ShouldHideFTUESoldItemIDAfterSold(FTUESoldItemID offer);
}  // namespace ConfigData
