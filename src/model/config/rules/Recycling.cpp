#include "model/config/rules/Recycling.h"

#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Farming.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Pick.h"
#include "model/config/rules/Rarity.h"
#include "model/data/EventDates.h"
#include "model/player/PerkData.h"
#include "model/world/SeedData.h"

using namespace ConfigData;

namespace {
// The worth of the first row whose limit the value exceeds.
struct Step {
    float above;
    float worth;
};
float Worth(double value, std::initializer_list<Step> steps, float otherwise) {
    for (const Step& step : steps)
        if (value > double(step.above)) return step.worth;
    return otherwise;
}
// By rarity; the list begins with common items.
float Worth(ItemRollValuation rarity, std::initializer_list<float> worths) {
    const int place = std::max(int(rarity) - int(ItemRollValuation::Common), 0);
    return worths.begin()[std::min(std::size_t(place), worths.size() - 1)];
}

// The longer a tree grows, the more its fruit is worth.
float WorthOfGrowth(BlockType type) {
    constexpr std::int32_t day = 86'400;
    const std::int32_t ownTime = GetGrowthTimeInSeconds(type);
    const std::int32_t seconds = ownTime != growthTimeInSeconds.byDefault
                                     ? ownTime
                                     : SeedData::CalculateGrowthTimeInSeconds(GetBlockComplexity(type));
    return Worth(seconds, {{12 * day, 1.5f}, {6 * day, 1}, {3 * day, 0.75f}, {day, 0.2f}}, 0.1f);
}

float WorthOf(BlockType type) {
    if (type == BlockType::None || type == BlockType::END_OF_THE_ENUM || !IsValidForAuctionHouse(type)) return 0;
    const InventoryKey key(type);
    const bool isBlock = IsOneOf(
        key.itemType, {InventoryItemType::Block, InventoryItemType::BlockBackground, InventoryItemType::BlockWater});
    const double farmability = GetBlockFarmability(type);
    if (IsBlockFarmableWithPerk(type, PerksType::CarefulWreck))
        return Worth(farmability, {{2, 0.002f}, {1.5f, 0.005f}, {1.3f, 0.01f}, {1.1f, 0.02f}}, 0.05f);
    if (GetBlockComplexity(type) != 0) return WorthOfGrowth(type);
    if (isBlock && farmability > 0 && farmability <= 1)
        return Worth(farmability, {{0.8f, 0.025f}, {0.6f, 0.05f}, {0.4f, 0.1f}, {0.2f, 0.2f}}, 1);
    const ItemRollValuation rarity = GetGenericItemRarity(key);
    if (IsFishingLure(type)) return Worth(rarity, {0.1f, 0.2f, 0.3f, 0.4f, 0.5f, 0.6f});
    if (IsFish(type) || IsFishingIngredient(type)) return Worth(rarity, {0.5f, 0.5f, 1, 2, 3});
    if (IsBlockMiningGemstone(type)) return 0;
    if (IsMiningIngredient(type) || IsMiningNugget(type)) return Worth(rarity, {0.1f, 0.2f, 0.3f, 1, 2});
    const float worth = Worth(rarity, {1, 2, 3, 4, 5, 6});
    return isBlock || !CanConsumableBeConsumed(type) ? worth / 10 : worth;
}
}  // namespace

void ConfigData::InitBlocksRecycleValues() {
    for (int number = 0; number < blockTypeCount; number++) {
        const auto type = BlockType(number);
        float& value = recycleValue.rows[std::size_t(number)];
        if (value != recycleValue.byDefault) continue;
        value = WorthOf(type) * 10;
        if (IsOneOf(GetBlockTypeInventoryItemType(type), {InventoryItemType::WearableItem, InventoryItemType::Weapon}))
            value = std::max(value, 5.f);
    }
}

std::int32_t ConfigData::GetRecycleValueForRecycler(BlockType type, std::int16_t amount) {
    const auto value = std::int32_t(GetRecycleValue(type) * float(amount));
    return EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType::RecycleEvent) ? 2 * value : value;
}
