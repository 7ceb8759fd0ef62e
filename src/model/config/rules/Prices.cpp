#include "model/config/rules/Prices.h"

#include "base/Numbers.h"
#include "base/Time.h"
#include "model/config/CommonValues.h"
#include "model/config/Economy.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/WorldBlocks.h"

// --- Gems

std::int32_t ConfigData::GetGemValue(GemType type) {
    switch (type) {
        case GemType::Gem2: return gem2Value;
        case GemType::Gem3: return gem3Value;
        case GemType::Gem4: return gem4Value;
        case GemType::Gem5: return gem5Value;
        default: return gem1Value;
    }
}

std::array<std::int32_t, 5> ConfigData::SplitGemValueToGems(std::int32_t gemValue) {
    std::array<std::int32_t, 5> counts{};
    for (int kind = 4; kind >= 0; kind--) {
        const std::int32_t value = std::max(GetGemValue(GemType(kind)), 1);
        counts[std::size_t(kind)] = gemValue / value;
        gemValue %= value;
    }
    return counts;
}

std::int32_t ConfigData::CalculateTimeToGems(std::int32_t seconds) {
    if (seconds < 1) return 0;
    if (seconds <= 60) return 1;
    // The prices for a minute, an hour, a day and a week. In between the price grows linearly.
    constexpr std::int64_t times[] = {60, 3600, 86400, 604800}, prices[] = {10, 200, 2600, 10000};
    const int part = seconds <= times[1] ? 0 : seconds <= times[2] ? 1 : 2;
    return std::int32_t((seconds - times[part]) * (prices[part + 1] - prices[part]) / (times[part + 1] - times[part]) +
                        prices[part]);
}

// --- The colour-mixing machine

std::int32_t ConfigData::GetPriceForTimeReductionInColorOMat(std::int64_t timeLeftInTicks) {
    return CalculateTimeToGems(Truncated<std::int32_t>(TimeSpan{timeLeftInTicks}.TotalSeconds()));
}

std::int64_t ConfigData::GetCraftTimeInTicksForColorOMat(BlockType type, std::int32_t blockCount) {
    const bool isBackground = GetBlockTypeInventoryItemType(type) == InventoryItemType::BlockBackground;
    const int minutes = IsBlockPlatform(type) ? 20 : isBackground ? 5 : 10;
    return TimeSpan::FromMinutes(double(blockCount) * minutes).ticks;
}

static std::vector<BlockType> Available(const std::array<BlockType, 43>& list) {
    std::vector<BlockType> available;
    std::copy_if(list.begin(), list.end(), std::back_inserter(available), ConfigData::IsBlockAvailableYet);
    return available;
}
std::vector<BlockType> ConfigData::GetColorOMatBlocks() { return Available(colorOMatBlocks); }
std::vector<BlockType> ConfigData::GetColorOMatBlockBackgrounds() { return Available(colorOMatBlockBackgrounds); }
std::vector<BlockType> ConfigData::GetColorOMatBlockPlatforms() { return Available(colorOMatBlockPlatforms); }

// --- The auction house. The server calculates with the same mix of single and double precision.

std::int32_t ConfigData::GetMinimumAuctionPrice() { return GetCurrentAuctionCommissionForPrice(1) + 1; }

std::int32_t ConfigData::GetAuctionCommission(std::int32_t price, float share) {
    const float commission = share * float(price);
    return std::max(1, Truncated<std::int32_t>(RoundHalfToEven(double(commission))));
}
std::int32_t ConfigData::GetCurrentAuctionCommissionForPrice(std::int32_t price) {
    return GetAuctionCommission(price, auctionCurrentCommission);
}

std::int32_t ConfigData::GetCurrentAuctionCommissionForPriceWithDiscount(std::int32_t price, double discount) {
    const double commission = (double(auctionCurrentCommission) - discount) * double(float(price));
    return std::max(1, Truncated<std::int32_t>(RoundHalfToEven(commission)));
}

std::int32_t ConfigData::GetDefaultAuctionDepositForPrice(std::int32_t price, double depositDiscount) {
    const double deposit = std::ceil((double(0.03f) - depositDiscount) * double(float(price)));
    return std::clamp(Truncated<std::int32_t>(deposit), 1, 500);
}

// --- Other services

std::int32_t ConfigData::GetNextBankSlotsAmount(std::int32_t currentSlots) {
    return currentSlots >= mostBankSlots || currentSlots % bankSlotsAtOnce != 0 ? 0 : currentSlots + bankSlotsAtOnce;
}

std::int32_t ConfigData::GetBankSlotAmountCost(std::int32_t slots) {
    if (slots < 1 || slots > mostBankSlots || slots % bankSlotsAtOnce != 0) return 0;
    const int steps = slots / bankSlotsAtOnce;
    return std::int32_t((steps * 0.1 + 1) * (steps * 7500));
}

std::int32_t ConfigData::GetBiomeGenerationPrice(BasicWorldBiome biome) {
    switch (biome) {
        case BasicWorldBiome::Empty: return 5000;
        case BasicWorldBiome::Winter:
        case BasicWorldBiome::Desert: return 15000;
        case BasicWorldBiome::Alien: return 25000;
        default: return 0;
    }
}

std::int32_t ConfigData::GetJetRaceGemPrice(std::int32_t raceNumber) {
    constexpr std::int32_t prices[] = {300, 500, 750, 1000, 1250, 1500, 1750, 2000, 2500, 3000, 3000, 3000};
    return raceNumber >= 1 && raceNumber <= int(std::size(prices)) ? prices[raceNumber - 1] : -1;
}
