// What the heads-up display tells about battles and special worlds.
#pragma once
#include "engine/scene/Component.h"

// A banner that slides down when a battle begins or ends.
class BattleOnOffNotification : public Component {
public:
    void Setup();
};

// Widens beside the button of a special world. Each kind of it is a component of the same piece.
class GameplayUISpecialNotification : public Component {
public:
    virtual void Hide(bool instant) = 0;
};
