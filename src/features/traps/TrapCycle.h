// A trap's attack: it waits for its beat, plays its frames, and hurts in some of them. Most traps follow the world's
// count of fixed steps; the others strike as soon as they are on, once or again and again.
#pragma once
#include <cstdint>

#include "model/world/BlockType.h"

class TrapCycle {
public:
    // The result of one fixed step.
    struct Step {
        bool arms = false;     // the next loop begins: time to check whether the way is open
        bool strikes = false;  // once in a loop
        bool isHarmful = false;
        bool isWaiting = false;
        int frame = 0;
    };

    TrapCycle() = default;
    TrapCycle(BlockType type, int frameCount);

    // `offset`: how long this trap waits after the common beat. Both in fixed steps.
    void Sync(int period, int offset, std::uint64_t worldSteps);
    void SetPeriod(int newPeriod) { period = newPeriod; }  // from the next loop's end on
    Step Advance(float seconds);
    // 0 without light; it depends on whether it was lit in the step before.
    float Glow(int frame, bool wasLit) const;

private:
    void EndLoop();

    BlockType type = BlockType::None;
    int frameCount = 0, firstHarmful = 0, lastHarmful = 0;
    float speed = 0;  // frames a second
    int period = 0;   // 0: it follows no beat
    int wait = 0, stepsInLoop = 0, frame = 0;
    float timer = 0;
    bool hasStruck = false, isOver = false;
};
