// The introduction, the quests that follow it, and the hints for new situations.
#include "base/Log.h"
#include "data/DailyQuest.h"
#include "net/bson/BSONFields.h"
#include "net/requests/SettingsRequests.h"
#include "player/record/PlayerData.h"

// The record changes at once, without waiting for the server. With clientOnly the server isn't
// told at all.
void PlayerData::ChangeTutorialState(TutorialState newState, bool clientOnly) {
    tutorialState = newState;
    if (!clientOnly) OutgoingMessages::SendTutorialStateMessage(newState);
}

// The quest stays owned by the list, so the pointer is only borrowed. Once the tutorial counts as
// completed, quests still in the list are no longer found.
DailyQuest* PlayerData::GetTutorialQuest(const std::string& questId) const {
    if (isTutorialQuestsCompleted || questId.empty()) return nullptr;
    const auto found = std::find_if(tutorialQuests.begin(), tutorialQuests.end(),
                                    [&](const auto& quest) { return quest->ID == questId; });
    return found == tutorialQuests.end() ? nullptr : found->get();
}

// True only for the call that finishes the quest: a step was open before it and none is after it.
// A quest that was finished already gives false, and so does an index outside the list.
bool PlayerData::SetTutorialQuestStatus(int index, int step, int progressValue) {
    if (index < 0 || std::size_t(index) >= tutorialQuests.size()) return false;
    DailyQuest& quest = *tutorialQuests[std::size_t(index)];
    const bool wasCompleted = !quest.Step();
    quest.SetCurrentProgress(step, progressValue);
    return !wasCompleted && !quest.Step();
}

void PlayerData::LoadTutorialQuests(const BSONObject& document) {
    const DailyQuestList& all = DailyQuestGiver::tutorialQuestList;
    std::vector<std::string> ids;
    std::string last;
    BSONFields::Reading(document)("tutorialIDListKey", ids)("lastTutorialQuest", last);
    // An older record knows only the quest that it had come to; all later ones are still to do.
    if (all.FindQuest(last)) {
        // Replaces the list of ids from the document. With quests A, B, C, D in the table and C as
        // the last one, the ids become C and D.
        const auto from =
            std::find_if(all.quests.begin(), all.quests.end(), [&](const auto& quest) { return quest->ID == last; });
        ids.clear();
        for (auto quest = from; quest != all.quests.end(); ++quest) ids.push_back((*quest)->ID);
    }
    tutorialQuests.clear();
    for (const std::string& id : ids) {
        const std::shared_ptr<DailyQuest> quest = all.FindQuest(id);
        // Ids that the table doesn't know are passed over; the others keep their order.
        if (!quest) continue;
        quest->targetPlayerData = this;
        quest->ReadFromBSON(document);
        tutorialQuests.push_back(quest);
    }
    // Nothing to go on with counts as done, or the player would be held in a tutorial without
    // quests.
    if (!tutorialQuests.empty()) return;
    LogError("{} LoadTutorialQuests empty or null list on load, marking tutorial as completed.", playerId);
    isTutorialQuestsCompleted = true;
}

// --------------------------------------------------------------------------------------------------------------- hints

bool InstructionEventState::AreInstructionsNeeded() const {
    return std::find(instructionStates.begin(), instructionStates.end(), false) != instructionStates.end();
}
// True the first time only, so a caller can show its hint once. An event outside the list throws
// here, while HasTriggeredInstruction answers false.
bool InstructionEventState::CompleteEvent(InstructionEventsCompleted event) {
    return !std::exchange(instructionStates.at(std::size_t(event)), true);
}
bool InstructionEventState::HasTriggeredInstruction(InstructionEventsCompleted event) const {
    return std::size_t(event) < instructionStates.size() && instructionStates[std::size_t(event)];
}
int InstructionEventState::GetEventCurrentAmount(InstructionEventAmountChanged counter) const {
    return playerAmounts.at(std::size_t(counter));
}
// The amount is stored in each case, but only 1 or more completes the event. Amounts of 0, 1 and 2
// in turn return false, true and false for an event not yet completed.
bool InstructionEventState::SetEventAmount(InstructionEventsCompleted relatedEvent,
                                           InstructionEventAmountChanged counter, int newAmount) {
    playerAmounts.at(std::size_t(counter)) = newAmount;
    return newAmount >= 1 && CompleteEvent(relatedEvent);
}

void InstructionEventState::ReadFromBSON(const BSONObject& document) {
    const BSONValue *amounts = document.Find("playerAmounts"), *states = document.Find("instructionStates");
    // Amounts and states belong together: if one is absent, neither is read.
    if (!amounts || !states) return;
    const auto numbers = amounts->int32ListValue();
    std::copy_n(numbers.begin(), std::min(numbers.size(), playerAmounts.size()), playerAmounts.begin());
    const ByteArray& bytes = states->binaryValue();
    // Only a byte of exactly 1 means completed. States beyond the end of a shorter list stay as
    // they were.
    for (std::size_t i = 0; i < std::min(bytes.size(), instructionStates.size()); i++)
        instructionStates[i] = bytes[i] == 1;
}
