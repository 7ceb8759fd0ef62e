// The introduction, the quests that follow it, and the hints for new situations.
#include "base/Log.h"
#include "base/Settings.h"
#include "model/bson/BSONFields.h"
#include "model/config/Device.h"
#include "model/data/DailyQuest.h"
#include "model/player/ForcedTutorialStep.h"
#include "model/player/PlayerData.h"
#include "model/player/PlayerPresenter.h"
#include "model/requests/SettingsRequests.h"

// ---------------------------------------------------------------------------------------------------- the introduction

void PlayerData::ChangeTutorialState(TutorialState newState, bool clientOnly) {
    tutorialState = newState;
    if (!clientOnly) OutgoingMessages::SendTutorialStateMessage(newState);
}

// On the way to the portal, and later once more to pick up the harvest.
bool PlayerData::DoesTutorialAllowMoveRight(ForcedTutorialStep step) const {
    return tutorialState == TutorialState::TutorialPhase2 ||
           (tutorialState == TutorialState::TutorialPhase3 && step == ForcedTutorialStep::CollectCollectables);
}

// The two upper blocks ahead, and the tree behind.
bool PlayerData::DoesTutorialAllowHitByTap(ForcedTutorialStep step, Vector2i playerMapPoint,
                                           Vector2i touchMapPoint) const {
    if (tutorialState != TutorialState::TutorialPhase3) return false;
    const Vector2i offset = touchMapPoint - playerMapPoint;
    if (step == ForcedTutorialStep::BreakBlocksByTap) return offset == Vector2i(1, 1) || offset == Vector2i(2, 1);
    return step == ForcedTutorialStep::HarvestTrees && offset == Vector2i(-1, 0);
}

// The two lower blocks ahead.
bool PlayerData::DoesTutorialAllowHitByButton(ForcedTutorialStep step, Vector2i playerMapPoint,
                                              Vector2i touchMapPoint) const {
    const Vector2i offset = touchMapPoint - playerMapPoint;
    return tutorialState == TutorialState::TutorialPhase3 && step == ForcedTutorialStep::BreakBlocksByButton &&
           (offset == Vector2i(1, 0) || offset == Vector2i(2, 0));
}

bool PlayerData::DoesTutorialAllowHotkeys() const {
    return HasCompletedIntroTutorial() || tutorialState == TutorialState::TutorialPhase4;
}

// ---------------------------------------------------------------------------------------------------------- its quests

std::span<const std::shared_ptr<DailyQuest>> PlayerData::GetTutorialQuests() const {
    if (isTutorialQuestsCompleted) return {};
    return tutorialQuests;
}

DailyQuest* PlayerData::GetTutorialQuest(const std::string& questId) const {
    for (const auto& quest : GetTutorialQuests())
        if (quest->ID == questId && !questId.empty()) return quest.get();
    return nullptr;
}

bool PlayerData::SetTutorialQuestStatus(int index, int step, int progressValue) {
    if (index < 0 || index >= std::ssize(tutorialQuests)) return false;
    DailyQuest& quest = *tutorialQuests[std::size_t(index)];
    const bool wasCompleted = quest.IsQuestCompleted();
    quest.SetCurrentProgress(step, progressValue);
    return !wasCompleted && quest.IsQuestCompleted();
}

std::optional<BSONObject> PlayerData::CompleteTutorialQuest(const std::string& questId) {
    const auto found =
        std::ranges::find(tutorialQuests, GetTutorialQuest(questId), [](const auto& quest) { return quest.get(); });
    if (found == tutorialQuests.end()) return std::nullopt;
    const std::shared_ptr<DailyQuest> quest = *found;
    const bool isOver = quest->IsAtLastStep();
    std::optional<BSONObject> refusal = quest->CompleteAndClaimPrize(*this, nullptr);
    if (!isOver) return refusal;
    std::erase(tutorialQuests, quest);
    if (tutorialQuests.empty()) isTutorialQuestsCompleted = true;

    constexpr int installedAsNew = 5;
    if (Settings::Device().GetInt(ConfigData::newUserSaveKey) == installedAsNew)
        PlayerPresenter::Current().TrackTutorialQuestCompleted(*quest);
    return refusal;
}

void PlayerData::TutorialQuestFields(BSONFields& fields) {
    if (!fields.IsReading()) {
        std::vector<std::string> ids;
        for (const auto& quest : tutorialQuests) {
            ids.push_back(quest->ID);
            quest->Fields(fields);
        }
        fields("tutorialIDListKey", ids);
        return;
    }
    tutorialQuests.clear();
    if (MigrateToNonLinearTutorialQuestSystem(fields)) return;
    const BSONValue* ids = fields.Document().Find("tutorialIDListKey");
    if (!ids || ids->valueType() != BSONValue::ValueType::Array)
        LogError("{} LoadTutorialQuests failed: questIDList null. Discarding tutorial quests.", playerId);
    else
        for (const std::string& id : ids->stringListValue())
            if (const std::shared_ptr<DailyQuest> quest = DailyQuestGiver::tutorialQuestList.FindQuest(id)) {
                quest->targetPlayerData = this;
                quest->Fields(fields);
                tutorialQuests.push_back(quest);
            }
    if (!tutorialQuests.empty()) return;
    LogError("{} LoadTutorialQuests empty or null list on load, marking tutorial as completed.", playerId);
    isTutorialQuestsCompleted = true;
}

// Older records only name the current quest; all later ones are still to be done.
bool PlayerData::MigrateToNonLinearTutorialQuestSystem(BSONFields& fields) {
    const BSONValue* last = fields.Document().Find("lastTutorialQuest");
    if (!last) return false;
    const auto& all = DailyQuestGiver::tutorialQuestList.quests;
    const auto reached = std::ranges::find(all, last->stringValue(), &DailyQuest::ID);
    if (reached == all.end()) return false;
    for (auto pattern = reached; pattern != all.end(); ++pattern) {
        tutorialQuests.push_back(std::make_shared<DailyQuest>(**pattern));
        tutorialQuests.back()->targetPlayerData = this;
    }
    tutorialQuests.front()->Fields(fields);
    return true;
}

// --------------------------------------------------------------------------------------------------------------- hints

bool InstructionEventState::AreInstructionsNeeded() const {
    return std::find(instructionStates.begin(), instructionStates.end(), false) != instructionStates.end();
}
bool InstructionEventState::CompleteEvent(InstructionEventsCompleted event) {
    return !std::exchange(instructionStates.at(std::size_t(event)), true);
}
bool InstructionEventState::HasTriggeredInstruction(InstructionEventsCompleted event) const {
    return std::size_t(event) < instructionStates.size() && instructionStates[std::size_t(event)];
}
int InstructionEventState::GetEventCurrentAmount(InstructionEventAmountChanged counter) const {
    return playerAmounts.at(std::size_t(counter));
}
bool InstructionEventState::SetEventAmount(InstructionEventsCompleted relatedEvent,
                                           InstructionEventAmountChanged counter, int newAmount) {
    playerAmounts.at(std::size_t(counter)) = newAmount;
    return newAmount >= 1 && CompleteEvent(relatedEvent);
}

void InstructionEventState::Fields(BSONFields& fields) {
    if (!fields.Have({"playerAmounts", "instructionStates"})) return;
    std::vector numbers(playerAmounts.begin(), playerAmounts.end());
    ByteArray states(instructionStates.begin(), instructionStates.end());
    fields("playerAmounts", numbers)("instructionStates", states);
    std::copy_n(numbers.begin(), std::min(numbers.size(), playerAmounts.size()), playerAmounts.begin());
    for (std::size_t i = 0; i < std::min(states.size(), instructionStates.size()); i++)
        instructionStates[i] = states[i] == 1;
}
