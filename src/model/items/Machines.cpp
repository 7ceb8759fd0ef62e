#include "model/items/Machines.h"

#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/Prices.h"
#include "model/data/Familiars.h"
#include "model/data/Recipes.h"
#include "model/player/InventoryDataFactory.h"
#include "model/transport/BrindleTime.h"

namespace {
// Nothing if no table contains the item.
std::optional<TimeSpan> DurationOf(const MachineData& machine) {
    const BlockType item = machine.itemInWork;
    if (item == BlockType::None) return std::nullopt;
    if (machine.blockType == BlockType::ColorOMat)
        return TimeSpan{ConfigData::GetCraftTimeInTicksForColorOMat(item, machine.itemCount)};
    const auto hoursOf = [](const auto* recipe, auto hours) {
        return recipe ? std::optional(TimeSpan::FromHours(recipe->*hours)) : std::nullopt;
    };
    if (machine.blockType == BlockType::FAMEvolverator)
        return hoursOf(Familiars::GetFamiliarData(item), &FamiliarData::evolveTimeInHours);
    if (InventoryKey(item).itemType == InventoryItemType::FAMFood)
        return hoursOf(FamiliarFoodDatas::GetFamiliarFoodData(item), &FamiliarFoodData::craftTimeInHours);
    return hoursOf(PotionDatas::GetPotionData(item), &PotionData::craftTimeInHours);
}
}  // namespace

void MachineData::SetToWork(BlockType item, int count) {
    itemInWork = item;
    itemCount = count;
    startTimeInTicks = BrindleTime::Get().ticks;
}
void MachineData::Clear() {
    SetToWork(BlockType::None);
    startTimeInTicks = MachineData().startTimeInTicks;
}

std::int64_t MachineData::GetTimeLeftInTicks() const {
    const auto duration = DurationOf(*this);
    if (!duration) return std::numeric_limits<std::int64_t>::max();
    const DateTime end = DateTime::FromTicks(startTimeInTicks) + *duration;
    return std::max<std::int64_t>((end - BrindleTime::Get()).ticks, 0);
}

float MachineData::GetProgress() const {
    const auto duration = DurationOf(*this);
    if (!duration || duration->ticks <= 0) return 1;
    return float(std::clamp(1 - double(GetTimeLeftInTicks()) / double(duration->ticks), 0.0, 1.0));
}
std::int32_t MachineData::GetHurryPrice() const {
    if (!GetIsSomethingIn()) return 0;
    const std::int64_t left = GetTimeLeftInTicks();
    return blockType == BlockType::ColorOMat ? ConfigData::GetPriceForTimeReductionInColorOMat(left)
                                             : Familiars::GetPriceForTimeReduction(left);
}

void MachineData::SkipTime() {
    if (const auto duration = DurationOf(*this)) startTimeInTicks = (BrindleTime::Get() - *duration).ticks;
}

std::int64_t IChange::GetTimeLeftInTicks(std::int64_t currentTicks) const {
    const DateTime end =
        DateTime::FromTicks(activatedStartTimeInTicks) + TimeSpan{ConfigData::GetChangeTicks(blockType)};
    return std::max<std::int64_t>(end.ticks - currentTicks, 0);
}
bool IChange::Activate(std::int64_t currentTicks) {
    if (!IsFree(currentTicks)) return false;
    activatedStartTimeInTicks = currentTicks;
    return true;
}

void IFAMEvolverator::Fields(BSONFields& fields) {
    fields("familiarBeingEvolvedAsBlockType", itemInWork)("evolveStartTimeInTicks", startTimeInTicks);
    InventoryDataFactory::Field(fields, "inventoryData", inventoryData);
}
