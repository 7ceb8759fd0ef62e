// The player's side of quests: quest lines of the NPCs in worlds, and slots that take a daily or clan quest.
#pragma once
#include <memory>
#include <string>

#include "base/Time.h"

class DailyQuest;

enum class PhaseState : std::int32_t { WaitingToStart, OnGoing, Ended };

struct Quest {
    std::string id;  // of the quest line
    std::int16_t maxPhaseCount = 0;
    std::int16_t phase = 0;
    PhaseState currentPhaseState = PhaseState::WaitingToStart;

    void StartNextPhase();
};

struct DailyQuestHolder {
    DateTime nextTimeSlotIsAvailable;  // an empty slot may take a new quest from then on
    std::shared_ptr<DailyQuest> currentQuest;
};
