// The ring of a holding finger, as the tutorial shows it without one.
#pragma once
#include "engine/scene/Component.h"

class TapAndHoldGestureTutorial : public Component {
public:
    void Init();
};
