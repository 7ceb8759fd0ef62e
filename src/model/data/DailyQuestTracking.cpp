// The progress of a daily quest: what counts towards its step, and what its progress bar shows.
#include "base/EnumNames.h"
#include "base/Text.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Categories.h"
#include "model/data/DailyQuest.h"
#include "model/player/PlayerData.h"

namespace {
// Whether the item belongs to a category of this name.
bool IsInCategory(InventoryKey item, const std::string& name) {
    return NameOf(ConfigData::GetInventorySubCategoryTypeByInventoryKey(item)) == name ||
           NameOf(ConfigData::GetMainCategoryFromInventoryKey(item)) == name ||
           NameOf(ConfigData::GetInventoryOrderType(item.blockType)) == name;
}

bool IsAskedFor(const DailyQuestStep& step, const QuestDeed& deed) {
    const std::string& name = step.requirementItemName;
    if (name.empty()) return true;
    switch (step.requirementItemType) {
        case PrizeType::World_Block: return NameOf(deed.item.blockType) == name;
        case PrizeType::InventoryItem:
            return NameOf(deed.item.blockType) == name &&
                   (deed.item.itemType == InventoryItemType::Seed) == step.isRequirementSeed;
        case PrizeType::ItemCategory: return IsInCategory(deed.item, name);
        default: return EqualsIgnoringCase(deed.name, name);
    }
}

int MostHeldOf(const std::string& category, const PlayerData& player) {
    if (const auto sub = Named<InventorySubCategoryType>(category)) return player.GetMaxCountForSubCategoryItem(*sub);
    if (const auto main = Named<InventoryMainCategoryType>(category))
        return player.GetMaxCountForMainCategoryItem(*main);
    const auto group = Named<InventoryOrderType>(category);
    return group ? player.GetMaxCountForInventoryOrderTypeItem(*group) : 0;
}
}  // namespace

bool DailyQuest::UpdateTracking(const QuestDeed& deed) {
    if (!Step() || Step()->IsCompleted() || Step()->extraArgs != deed.kind || deed.amount < 1) return false;
    DailyQuestStep& step = steps[std::size_t(currentStep)];
    if (!IsAskedFor(step, deed)) return false;
    if (kind == DailyQuestKind::WorldTracking) {  // each world once
        if (std::ranges::count(visitedWorlds, deed.name) > 0) return false;
        visitedWorlds.push_back(deed.name);
    }
    step.currentAmount += std::min(deed.amount, step.requirementAmount - step.currentAmount);
    return true;
}

void DailyQuest::CountWhatIsHeld() {
    if (!Step() || !targetPlayerData) return;
    DailyQuestStep& step = steps[std::size_t(currentStep)];
    step.currentAmount = GetProgressCurrentValue();
    if (kind == DailyQuestKind::InventorySize) step.currentAmount = inventorySize = targetPlayerData->inventorySlots;
}

std::int32_t DailyQuest::GetProgressCurrentValue() const {
    const DailyQuestStep* step = Step();
    if (!step) return steps.empty() ? 0 : steps.back().currentAmount;
    const bool isCountedHere = step->extraArgs == ExtraArgsType::Collect || step->extraArgs == ExtraArgsType::NONE;
    if (!isCountedHere || !targetPlayerData) return step->currentAmount;
    int held = step->currentAmount;
    if (step->requirementItemType == PrizeType::ItemCategory)
        held = MostHeldOf(step->requirementItemName, *targetPlayerData);
    if (const auto type = BlockTypeNamed(step->requirementItemName);
        type && step->requirementItemType == PrizeType::InventoryItem)
        held = targetPlayerData->GetCount(step->isRequirementSeed ? InventoryKey(*type, InventoryItemType::Seed)
                                                                  : InventoryKey(*type));
    if (kind == DailyQuestKind::InventorySize) held = targetPlayerData->inventorySlots;
    return std::min(held, step->requirementAmount);
}
