// What an avatar does while its player fishes: pose, face, line and sounds, for one's own avatar and for others'.
#pragma once
#include "features/fishing/Fishing.h"

enum class Act : std::uint8_t {
    None,
    Cast,
    Bite,    // a fish tugs at the bait
    Escape,  // and is gone again
    Strike,  // the player pulls
    Hook,    // with success: others begin to fight after a moment
    Miss,    // without success: others stop after a moment
    Fight,
    Hold,      // the player's area covers the fish
    LoseGrip,  // no longer
    Run,
    Tire,  // it can be landed
    Catch,
    Grin,  // after a catch
    Lose,  // the line is empty
    Stop   // back to normal
};

FishingLine& LineOf(Player& avatar);
void Show(Player& avatar, Act act, float distance = 0);  // of the fish from the player's area
