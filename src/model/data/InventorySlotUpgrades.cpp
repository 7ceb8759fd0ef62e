#include "model/data/InventorySlotUpgrades.h"

#include <algorithm>
#include <vector>

namespace {
struct Step {
    std::int16_t slotAmount;
    std::int32_t priceInGems;
};
std::vector<Step> steps;

const Step* NextStep(int slotCount) {
    const auto next =
        std::find_if(steps.begin(), steps.end(), [&](const Step& step) { return step.slotAmount > slotCount; });
    return next == steps.end() ? nullptr : &*next;
}
}  // namespace

void InventorySlotUpgrades::ClearSlotUpgrades() { steps.clear(); }
void InventorySlotUpgrades::AddUpgradeItem(std::int16_t slotAmount, std::int32_t priceInGems) {
    steps.push_back({slotAmount, priceInGems});
}
bool InventorySlotUpgrades::IsThereUpgradeLevelAvailable(int slotCount) { return NextStep(slotCount) != nullptr; }
std::int16_t InventorySlotUpgrades::GetNextSlotCount(int slotCount) {
    const Step* next = NextStep(slotCount);
    return next ? next->slotAmount : std::int16_t(-1);
}
std::int32_t InventorySlotUpgrades::GetUpgradePriceInGems(int slotCount) {
    const Step* next = NextStep(slotCount);
    return next ? next->priceInGems : -1;
}
std::int16_t InventorySlotUpgrades::GetSlotCountAtStart() { return steps.size() >= 3 ? steps[1].slotAmount : 20; }
