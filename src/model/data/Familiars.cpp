#include "model/data/Familiars.h"

#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemKinds.h"
#include "model/config/rules/Prices.h"
#include "model/data/Recipes.h"

std::int32_t FamiliarData::GetEatsAmountAtLevel(std::int32_t level) const {
    return level >= 1 && level <= 4 ? eatsPerLevel[std::size_t(level - 1)] : -1;
}

std::vector<InventoryKey> FamiliarData::GetEvolvesIntoAsInventoryKeys() const {
    std::vector<InventoryKey> keys;
    for (const BlockType target : evolvesInto)
        if (ConfigData::IsBlockAvailableYet(target))
            keys.emplace_back(
                target, ConfigData::IsBlockFamiliar(target) ? InventoryItemType::Familiar : InventoryItemType::Block);
        else
            keys.emplace_back(BlockType::None);
    return keys;
}

std::int32_t Familiars::GetPriceForTimeReduction(std::int64_t timeLeftInTicks) {
    const std::int64_t seconds = timeLeftInTicks / TimeSpan::ticksPerSecond;
    return ConfigData::CalculateTimeToGems(std::int32_t(std::min<std::int64_t>(seconds, INT32_MAX)));
}

std::int32_t FamiliarFoodData::GetInstantBuyPriceWithTimeAdded() const {
    return instantBuyPrice + Familiars::GetPriceForTimeReduction(craftTimeInHours * TimeSpan::ticksPerHour);
}
