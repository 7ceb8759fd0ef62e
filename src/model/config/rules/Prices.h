// Prices and fees: the client shows them, the server charges them.
#pragma once
#include <array>
#include <vector>

#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

namespace ConfigData {
// --- Gems
std::int32_t GetGemValue(GemType type);
std::array<std::int32_t, 5> SplitGemValueToGems(std::int32_t gemValue);  // how many of each kind, smallest first
std::int32_t CalculateTimeToGems(std::int32_t seconds);                  // for skipping the time that is left

// --- The colour-mixing machine
std::int32_t GetPriceForTimeReductionInColorOMat(std::int64_t timeLeftInTicks);
std::int64_t GetCraftTimeInTicksForColorOMat(BlockType type, std::int32_t blockCount);
std::vector<BlockType> GetColorOMatBlocks();  // only those already available
std::vector<BlockType> GetColorOMatBlockBackgrounds();
std::vector<BlockType> GetColorOMatBlockPlatforms();

// --- The auction house
inline constexpr std::int32_t rememberedPrices = 20;  // how many sales of an item the server remembers
std::int32_t GetMinimumAuctionPrice();
std::int32_t GetAuctionCommission(std::int32_t price, float share);  // share: 0.1 for 10%
std::int32_t GetCurrentAuctionCommissionForPrice(std::int32_t price);
std::int32_t GetCurrentAuctionCommissionForPriceWithDiscount(std::int32_t price, double discount);
std::int32_t GetDefaultAuctionDepositForPrice(std::int32_t price, double depositDiscount);

// --- Other services; 0 if there is nothing to buy
inline constexpr std::int32_t mostBankSlots = 50, bankSlotsAtOnce = 5;
std::int32_t GetNextBankSlotsAmount(std::int32_t currentSlots);
std::int32_t GetBankSlotAmountCost(std::int32_t slots);
constexpr std::int32_t GetRecyclerFullPoints(BlockType) { return 200; }
std::int32_t GetBiomeGenerationPrice(BasicWorldBiome biome);
std::int32_t GetJetRaceGemPrice(std::int32_t raceNumber);  // of the day; -1 if there is no such race
}  // namespace ConfigData
