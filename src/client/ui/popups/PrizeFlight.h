// Pictures of a prize that fly to their counter, which counts up to the player's gems as they arrive.
#pragma once
#include <functional>
#include <vector>

#include "client/audio/SoundType.h"
#include "engine/ui/Label.h"

struct PrizeFlight {
    const Sprite* picture = nullptr;
    int count = 1;
    SoundType sound = SoundType::NONE;  // of each arrival
    Ref<Rectangle> target;
    Ref<Label> counter;                           // may be null
    float growth = 0.2f, secondsOfGrowth = 0.3f;  // of the target, at the end; then it shrinks again
};
// Starts at a point of the screen. They fly on even if the screen that started them is gone.
void Fly(const std::vector<PrizeFlight>& prizes, Vector2 from, std::function<void()> allArrived = {});
