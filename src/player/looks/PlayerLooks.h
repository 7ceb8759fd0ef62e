// What only the looks of an avatar use.
#pragma once
#include "player/looks/AvatarBody.h"
#include "player/looks/Eyes.h"
#include "player/looks/PlayerDustAnimation.h"
#include "player/looks/Sparkles.h"

// The blink counter and flag used by UpdateEyeLids come from the base. Player's drawing methods
// test for null looks before using them.
struct PlayerLooks : AvatarSparkles {
    AvatarBody body;
    AvatarColors colors;

    AvatarEyes eyes;
    bool isNameHidden = false;

    Ref<PlayerDustAnimation> playerDust, playerSplash;

    Vector2 uiWrapperOriginalLocalPosition, healthBarParentOriginalLocalPosition, oxygenBarParentOriginalLocalPosition;
};
