// What only the looks of an avatar use.
#pragma once
#include <array>

#include "config/Tint.h"
#include "player/looks/AnimatorBrindle.h"

// The six parts of a body, as nodes under `parent`. `owner` is null for copies outside of a world.
struct AvatarBody {
    AnimatorBrindle *legs = nullptr, *torso = nullptr, *head = nullptr, *topArm = nullptr, *bottomArm = nullptr,
                    *back = nullptr;
    Node* rotatingTopArm = nullptr;  // aims: the arm hangs from it

    static AvatarBody Make(Node* parent, Player* owner);
    std::array<AnimatorBrindle*, 6> All() const { return {head, torso, topArm, bottomArm, legs, back}; }
};

struct PlayerLooks {
    AvatarBody body;

    // The colours of the four groups of pictures.
    HueSaturationBrightnessTint skin, eyebrows, eyeballs, other;

    float doEyeLidsBlinkCooldownCounter = 0;  // until the next blink, or the end of this one
    bool isBlinking = false;

    Vector2 uiWrapperOriginalLocalPosition, healthBarParentOriginalLocalPosition, oxygenBarParentOriginalLocalPosition;
};
