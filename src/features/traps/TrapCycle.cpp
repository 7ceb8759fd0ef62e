#include "features/traps/TrapCycle.h"

#include <algorithm>
#include <cmath>

#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Traps.h"
#include "model/world/BlockSet.h"

using enum BlockType;

namespace {
// Traps that never go out: their loops skip the frames in which they start.
constexpr BlockSet burnOn{FlameConstantTrap, PoisonConstantTrap, FrostConstantTrap},
    sparkOn{TeslaSphereConstant, JetRaceElectricConstantTrap};
constexpr int burningFrame = 4, sparkingFrame = 1;

struct GlowStep {
    int beforeEnd;  // the number of frames before the end from which it applies
    float alpha;
};
constexpr float full = 0.4f, first = 0.2f;
constexpr GlowStep fading[] = {{8, 0.1f}, {10, 0.2f}, {12, 0.3f}}, turret[] = {{2, 0.2f}, {3, 0.3f}};
constexpr BlockSet flashes{FireBallShooterTrap, NetherFireBallShooterTrap, LaserShooterTrap,
                           FireballTriggerTrap, FlameConstantTrap,         PirateCannon,
                           HalloweenCannon,     FrostConstantTrap,         AlienTurret};
}  // namespace

TrapCycle::TrapCycle(BlockType type, int frameCount)
    : type(type),
      frameCount(frameCount),
      firstHarmful(ConfigData::GetTrapStartDamageFrame(type)),
      lastHarmful(ConfigData::GetTrapEndDamageFrame(type)),
      speed(ConfigData::BlockEffectSpriteAnimationSpeed(type)) {
    if (!ConfigData::IsBlockDamageBeamTrap(type)) lastHarmful = frameCount - lastHarmful;
}

void TrapCycle::Sync(int newPeriod, int offset, std::uint64_t worldSteps) {
    period = std::max(1, newPeriod);
    wait = period + offset - int(worldSteps % std::uint64_t(period));
    timer = 0;
    frame = 0;
}

TrapCycle::Step TrapCycle::Advance(float seconds) {
    if (wait > 0) {
        hasStruck = false;
        stepsInLoop = 0;
        return {.arms = --wait == 0, .isWaiting = true};
    }
    if (isOver) return {.isWaiting = true};
    stepsInLoop++;
    timer += seconds * speed;
    if (timer >= 1) {
        timer -= std::floor(timer);  // at most one frame at a time
        if (++frame >= frameCount) EndLoop();
    }
    Step step{.isHarmful = !isOver && wait == 0 && frame >= firstHarmful && frame <= lastHarmful, .frame = frame};
    step.strikes = step.isHarmful && !hasStruck;
    hasStruck |= step.strikes;
    return step;
}

// Waits for the next beat, even if the loop has lasted for a whole period.
void TrapCycle::EndLoop() {
    frame = burnOn.Contains(type) ? burningFrame : sparkOn.Contains(type) ? sparkingFrame : 0;
    frame = std::min(frame, std::max(0, frameCount - 1));
    if (period == 0) {
        isOver = frame == 0;  // it was triggered, and strikes once
        hasStruck = false;
        return;
    }
    wait = period - stepsInLoop;
    while (wait < 1) wait += period;
}

float TrapCycle::Glow(int now, bool wasLit) const {
    const int end = frameCount;
    if (type == TeslaSphere) return now >= 1 && now < end - 1 && (wasLit || now <= end - 7) ? full : 0;
    if (type == TeslaSphereConstant || (wasLit && burnOn.Contains(type))) return full;
    if (flashes.Contains(type)) {
        if (now < 1 || now >= end - 1) return 0;
        if (!wasLit) return first;
        if (type != AlienTurret) return full;
        for (const GlowStep& step : turret)
            if (now >= end - step.beforeEnd) return step.alpha;
        return full;
    }
    if (now < 1 || now >= end - 6) return 0;
    if (!wasLit) return now <= end - 7 ? first : 0;
    for (const GlowStep& step : fading)
        if (now >= end - step.beforeEnd) return step.alpha;
    return full;
}
