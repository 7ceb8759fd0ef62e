#include "features/fishing/Fight.h"

#include <algorithm>
#include <cmath>

#include "base/Random.h"

namespace {
struct Fierceness {
    float runChance, speed, pull;  // the pull is that on a titanium rod
};
constexpr Fierceness bySize[] = {
    {}, {0.02f, 0.6f, 0.5f}, {0.04f, 0.8f, 1}, {0.06f, 1.25f, 1.5f}, {0.08f, 1.9f, 2}, {0.1f, 2.5f, 2.5f}};
constexpr float pullByRod[] = {0, 3.4f, 2.35f, 1.55f, 1};  // relative to a titanium rod

constexpr float areaSpeed = 0.2f, runSpeed = 1.5f, leastWay = 0.1f, secondsBetweenRuns = 5;
constexpr float fillSpeed = 0.1f, drainSpeed = 0.05f;

float RandomBetween(float from, float to) { return Random::Range(from, to); }
}  // namespace

Fight::Fight(BlockType fishType, BlockType rodType, std::span<const BlockType> worn, float tiresFaster)
    : rod(FishingData::GetRodFactors(rodType)), gear(FishingData::GetGearFactors(worn)) {
    const Fierceness& fierceness = bySize[int(FishingData::GetFishSizeByBlockType(fishType))];
    const float pull = pullByRod[int(FishingData::GetFishingRodTypeByBlockType(rodType))];
    strength = {fierceness.speed * gear.moveSpeed, fierceness.runChance * gear.runFrequency,
                (pull > 0 ? fierceness.pull * pull : 1) * gear.pullStrength};
    gear.reelingSpeed *= 1 + tiresFaster;
}

void Fight::Step(int steering) {
    if (!IsLost() && steering != 0) {
        const float before =
            std::exchange(area, std::clamp(area + float(steering) * areaSpeed * rod.moveSpeed * slice, 0.0f, 1.0f));
        areaTravelled += std::abs(area - before);
    }
    if (!IsLost() || isRunning) Swim();
    Pull();
    if (gauge >= 1 && !isRunning) isReadyToLand = true;
    if (!isRunning) runCooldown = std::max(0.0f, runCooldown - slice);
}

bool Fight::TryToLand() {
    if (isReadyToLand && gauge >= 1 && isCovered) return true;
    if (!isRunning && !IsLost()) {
        Rest();
        ChooseTarget(true);
    }
    return false;
}

// --- The fish

void Fight::Swim() {
    Brake();
    Accelerate();
    const float before = std::exchange(fish, std::clamp(fish + velocity * slice, 0.0f, 1.0f));
    fishTravelled += std::abs(fish - before);
    if (isRunning) {  // at the end of its way it waits until the player has caught up
        if (!HasArrived()) return;
        fish = target;
        return Rest();
    }
    if (pause > 0) {
        pause = std::max(0.0f, pause - slice);
        if (pause == 0) ChooseTarget(false);
    } else if (HasArrived()) {
        Rest();
        if (!isCovered && RandomBetween(0, 1) < 0.1f)
            pause = RandomBetween(0.25f, 0.6f);
        else
            ChooseTarget(false);
    }
}
void Fight::Rest() { velocity = maxVelocity = acceleration = deceleration = 0; }

void Fight::ChooseTarget(bool forceRun) {
    isRunning = forceRun || (runCooldown == 0 && strength.runChance > RandomBetween(0, 1));
    if (isRunning) {
        const bool toTheLeft = fish > 0.5f || (fish == 0.5f && RandomBetween(0, 1) < 0.5f);
        target = toTheLeft ? 0.0f : 1.0f;
        runs++;
        isReadyToLand = isCovered = false;
    } else {
        const bool toTheRight = fish < 0.9f && (fish < leastWay || RandomBetween(0, 1) >= 0.5f);
        target = toTheRight ? RandomBetween(fish + leastWay, 1) : RandomBetween(0, fish - leastWay);
    }
    deceleration = 0;
    targetDeceleration = RandomBetween(0.25f, 0.5f) * strength.speed;
    SetOff();
}

void Fight::SetOff() {
    const float way = target - fish;
    float speed = std::copysign(isRunning ? runSpeed : std::max(0.85f * strength.speed, 0.001f), way);
    if (!isRunning && std::abs(speed * slice) > std::abs(way)) speed = way / slice;
    maxVelocity = speed;
    facesLeft = speed < 0;
    if (way == 0) {
        velocity = speed;
        acceleration = 0;
        return;
    }
    const float part = RandomBetween(0.1f, 0.5f);  // of the time, until it reaches its full speed
    const float seconds = way / ((1 - part) * speed + part * speed / 2);
    acceleration = speed / (2 * seconds);
}

void Fight::Accelerate() {
    if (acceleration != 0) {
        const bool isShort = acceleration > 0 ? velocity < maxVelocity : velocity > maxVelocity;
        if (isShort) velocity += acceleration * slice;
    } else if (deceleration != 0) {
        velocity += deceleration * slice;
    }
    if (std::abs(velocity) > std::abs(maxVelocity)) velocity = maxVelocity;
}

void Fight::Brake() {
    const float way = target - fish;
    if (deceleration != 0 || targetDeceleration == 0 || isRunning || velocity * way <= 0) return;
    const float needed = velocity * -0.5f / std::max(slice, std::abs(way / velocity));
    if (std::abs(needed) < targetDeceleration) return;
    acceleration = 0;
    deceleration = needed;
}

bool Fight::HasArrived() const {
    if ((velocity < 0 && target >= fish) || (velocity > 0 && target <= fish)) return true;
    if (deceleration != 0) return velocity * deceleration > 0;
    return velocity == 0 && acceleration == 0;
}

// --- The gauge. A running fish counts as free until it has stopped

void Fight::Pull() {
    const bool isFleeing = isRunning && (velocity != 0 || acceleration != 0);
    isCovered = !isFleeing && std::abs(FishX() - AreaX()) < AreaWidth() / 2 - overhang;
    if (isCovered) {
        if (gauge > 0 && gauge < 1)
            gauge = std::min(1.0f, gauge + fillSpeed * rod.reelingSpeed * gear.reelingSpeed * slice);
        if (std::exchange(isRunning, false)) runCooldown = secondsBetweenRuns;
        return;
    }
    isReadyToLand = false;
    const float distance = Lerp(0.5f, 3.0f, Distance());
    gauge = std::max(0.0f, gauge - drainSpeed * strength.pull * distance * slice);
}
