// The state of an avatar that only its looks use.
#pragma once
#include "client/looks/AvatarBody.h"
#include "client/looks/Eyes.h"
#include "client/looks/PlayerDustAnimation.h"
#include "client/looks/Sparkles.h"

struct PlayerLooks : AvatarSparkles {
    AvatarBody body;
    AvatarColors colors;

    AvatarEyes eyes;
    std::vector<BlockType> underMount;  // items taken off for a mount that the world lends
    // Called when the slot changes: its old item won't come back after the mount.
    void ForgetUnderMount(AnimationHotSpots slot);
    HotSpots WithoutLentMount(HotSpots worn) const;  // as the server knows it

    Ref<PlayerDustAnimation> playerDust, playerSplash;

    Vector2 uiWrapperOriginalLocalPosition, healthBarParentOriginalLocalPosition, oxygenBarParentOriginalLocalPosition;
};
