// Leads a new player through the intro tutorial, one forced step after the other. The heads-up display makes it while
// the tutorial is unfinished; buttons and tiles ask it which step runs, and tell it when that is done.
#pragma once
#include "engine/scene/Node.h"
#include "player/record/ForcedTutorialStep.h"

struct InventoryKey;

class TutorialHelperAnimationsLogic : public Component {
public:
    ForcedTutorialStep currentForcedStep = ForcedTutorialStep::Cinematics;
    int equipWearableSlotNumber = -1;  // the inventory's slot that the running step points at
    Ref<Node> rightMoveButton, leftMoveButton, jumpButton, actionButton, worldUIButtons;  // for its pointers

    static TutorialHelperAnimationsLogic* GetInstance() { return instance; }  // null outside the tutorial
    static ForcedTutorialStep GetCurrentForcedTutorialStep() {
        return instance ? instance->currentForcedStep : ForcedTutorialStep::END_OF_THE_ENUM;
    }
    // Goes on when that is the running step.
    static void AdvanceForcedStep(ForcedTutorialStep done) {
        if (instance && instance->currentForcedStep == done) instance->SetForcedStep(ForcedTutorialStep(int(done) + 1));
    }
    void SetForcedStep(ForcedTutorialStep step) {
        currentForcedStep = step;
        SetUpStep();
    }
    void InventoryItemButtonClicked(InventoryKey key);

    void Awake() override { instance = this; }

private:
    void SetUpStep();  // its hints and pointers
    inline static Ref<TutorialHelperAnimationsLogic> instance;
};
