// One-time hints for situations that a new player meets after the introduction.
#pragma once
#include <array>
#include <cstdint>

class BSONFields;

enum class InstructionEventsCompleted : std::int32_t {
    GotCrossBreedSeeds,
    SelectedFirstWrenchItem,
    VisitedMainMenuThrice,
    InventoryFullForFirstTime,
    FirstTimeInMainMenu,
    FishingRodEquipped,
    SelectedFirstLure,
    WonFirstFishingMinigame,
    SelectedFirstLock,
    ClaimedFirstWelcomeGift,
    InstructionEventVariables_Count
};
enum class InstructionEventAmountChanged : std::int32_t {
    MainMenuVisitRequirement,
    InstructionEventAmountChanged_Count
};

class InstructionEventState {
public:
    std::array<std::int32_t, 1> playerAmounts{};
    std::array<bool, std::size_t(InstructionEventsCompleted::InstructionEventVariables_Count)> instructionStates{};

    bool AreInstructionsNeeded() const;
    bool CompleteEvent(InstructionEventsCompleted event);  // true when it wasn't done before
    bool HasTriggeredInstruction(InstructionEventsCompleted event) const;
    int GetEventCurrentAmount(InstructionEventAmountChanged counter) const;
    // Completes the event once the counter is high enough; true when that happened now.
    bool SetEventAmount(InstructionEventsCompleted relatedEvent, InstructionEventAmountChanged counter, int newAmount);
    void Fields(BSONFields& playerDocument);
};
