#include "model/data/DailyQuest.h"

#include "model/bson/BSONFields.h"
#include "model/data/EventDates.h"
#include "model/player/PlayerData.h"

const DailyQuestStep* DailyQuest::Step() const {
    return currentStep >= 0 && std::size_t(currentStep) < steps.size() ? &steps[std::size_t(currentStep)] : nullptr;
}

void DailyQuest::SetCurrentProgress(std::int32_t step, std::int32_t value) {
    if (step >= 0 && std::size_t(step) < steps.size() && !steps[std::size_t(step)].IsCompleted())
        steps[std::size_t(step)].currentAmount = value;
}

void DailyQuest::Fields(BSONFields& fields) {
    if (!fields.IsReading()) CountWhatIsHeld();
    std::vector<std::int32_t> amounts;
    for (const DailyQuestStep& step : steps) amounts.push_back(step.currentAmount);
    fields(ID + "currentStep", currentStep)(ID + "trackQuestStepProgress", amounts);
    for (std::size_t i = 0; i < std::min(amounts.size(), steps.size()); i++) steps[i].currentAmount = amounts[i];
    if (kind == DailyQuestKind::WorldTracking) {
        if (fields.IsReading()) visitedWorlds.clear();
        fields(ID + "questVisitedWorldsListKey", visitedWorlds);
    }
    if (kind == DailyQuestKind::InventorySize) fields(ID + "InventorySizeKey", inventorySize);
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

bool DailyQuest::IsFor(const PlayerData& player) const {
    const auto isWithin = [](int level, int lowest, int highest) {
        return level >= lowest && (highest == 0 || level <= highest);
    };
    return isWithin(player.xpLevel, lowestLevel, highestLevel) &&
           isWithin(player.clanMemberLevel, lowestClanLevel, highestClanLevel) &&
           (!isForVIPs || player.IsPlayerCurrentlyVIP()) &&
           (faction == ClanFaction::None || faction == player.clanFaction) &&
           (event <= WorldRandomEventType::None || EventDates::IsEventActiveWithRunningEventsCheck(event));
}
