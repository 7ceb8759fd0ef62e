// What only the looks of an avatar use.
#pragma once
#include "player/looks/AvatarBody.h"
#include "player/looks/PlayerDustAnimation.h"

class ParticleSystem;

struct PlayerLooks {
    AvatarBody body;
    AvatarColors colors;

    float doEyeLidsBlinkCooldownCounter = 0;  // until the next blink, or the end of this one
    bool isBlinking = false;
    bool isNameHidden = false;

    Ref<ParticleSystem> neckSparkles, eyeSparkles;
    Ref<PlayerDustAnimation> playerDust, playerSplash;

    Vector2 uiWrapperOriginalLocalPosition, healthBarParentOriginalLocalPosition, oxygenBarParentOriginalLocalPosition;
};
