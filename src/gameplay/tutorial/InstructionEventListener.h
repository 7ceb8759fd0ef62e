// Shows a hint when the player does something for the first time.
#pragma once
#include "engine/scene/Component.h"

class InstructionEventListener : public Component {
public:
    static InstructionEventListener* GetInstance();  // null in a scene without one

    static void TriggerTutorialVantoraStation();  // points the way to the hub world
    // These answer whether a hint was shown.
    static bool TriggerVisitedMainMenuForFirstTime();
    static bool TriggerVisitedMainMenuEvent(bool firstTimeMainMenuTriggered);
};
