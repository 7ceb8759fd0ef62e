#include "data/DailyQuest.h"

#include "net/bson/BSONValue.h"
#include "player/record/PlayerData.h"

const DailyQuestStep* DailyQuest::Step() const {
    return currentStep >= 0 && std::size_t(currentStep) < steps.size() ? &steps[std::size_t(currentStep)] : nullptr;
}

void DailyQuest::SetCurrentProgress(std::int32_t step, std::int32_t value) {
    if (step >= 0 && std::size_t(step) < steps.size() && !steps[std::size_t(step)].IsCompleted())
        steps[std::size_t(step)].currentAmount = value;
}

void DailyQuest::ReadFromBSON(const BSONObject& playerDocument) {
    if (const BSONValue* step = playerDocument.Find(ID + "currentStep")) currentStep = step->int32Value();
    if (const BSONValue* progress = playerDocument.Find(ID + "trackQuestStepProgress")) {
        const auto amounts = progress->int32ListValue();
        for (std::size_t i = 0; i < std::min(amounts.size(), steps.size()); i++) steps[i].currentAmount = amounts[i];
    }
    if (kind == DailyQuestKind::WorldTracking) {
        const BSONValue* worlds = playerDocument.Find(ID + "questVisitedWorldsListKey");
        visitedWorlds = worlds ? worlds->stringListValue() : std::vector<std::string>();
    }
    if (kind == DailyQuestKind::InventorySize)
        if (const BSONValue* size = playerDocument.Find(ID + "InventorySizeKey")) inventorySize = size->int32Value();
}

std::shared_ptr<DailyQuest> DailyQuestList::GetQuest(std::int32_t index) const {
    return index >= 0 && std::size_t(index) < quests.size() ? std::make_shared<DailyQuest>(*quests[std::size_t(index)])
                                                            : nullptr;
}
std::shared_ptr<DailyQuest> DailyQuestList::FindQuest(const std::string& id) const {
    for (const auto& quest : quests)
        if (quest->ID == id && !id.empty()) return std::make_shared<DailyQuest>(*quest);
    return nullptr;
}
