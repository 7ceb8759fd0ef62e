// What only the looks of an avatar use.
#pragma once
#include "client/looks/AvatarBody.h"
#include "client/looks/Eyes.h"
#include "client/looks/PlayerDustAnimation.h"
#include "client/looks/Sparkles.h"

struct PlayerLooks : AvatarSparkles {
    AvatarBody body;
    AvatarColors colors;

    AvatarEyes eyes;
    bool isNameHidden = false;
    std::vector<BlockType> underMount;  // what gave way to a mount that the world lends
    // The server has let something else take that place, or nothing: it doesn't come back with the mount's end.
    void ForgetUnderMount(AnimationHotSpots slot);
    HotSpots WithoutLentMount(HotSpots worn) const;  // as the server has it

    Ref<PlayerDustAnimation> playerDust, playerSplash;

    Vector2 uiWrapperOriginalLocalPosition, healthBarParentOriginalLocalPosition, oxygenBarParentOriginalLocalPosition;
};
