// The fight with a fish on the hook, as a value without a screen. The fish swims along a bar, rests, and now and then
// runs for the far end; the player keeps an area over it. While the area covers the fish, the gauge fills; otherwise
// the fish pulls, and the gauge drains. Once it is full, the fish can be landed; once it is empty, the fish is lost.
//     Fight fight(fish, rod, me.hotSpotsBlockTypes);
//     while (time >= Fight::slice) fight.Step(steering), time -= Fight::slice;
#pragma once
#include "base/Vectors.h"
#include "model/config/rules/Fishing.h"

class Fight {
public:
    static constexpr float slice = 1 / 60.0f;  // seconds; a fixed step, so that slow phones have the same chances
    // In the bar's units. The fish's way ends before the bar does, or the area couldn't reach a fish that has run.
    static constexpr float barWidth = 800, fishWay = 740, areaWidth = 175, overhang = 22;

    Fight() = default;
    Fight(BlockType fish, BlockType rod, std::span<const BlockType> worn, float tiresFaster = 0);  // by that share

    void Step(int steering);  // -1 left, 1 right
    bool TryToLand();         // a press too early makes the fish run

    // --- What the screen shows. Places are from 0, on the left, to 1.
    float gauge = 0.5f, fish = 0.5f, area = 0.5f;
    bool isCovered = false;  // the area covers the fish
    bool isRunning = false, isReadyToLand = false, facesLeft = false;
    int runs = 0;
    bool IsLost() const { return gauge <= 0; }
    float Distance() const { return std::abs(fish - area); }
    float AreaWidth() const { return areaWidth * rod.size; }
    float FishX() const { return (fish - 0.5f) * fishWay; }  // from the bar's middle
    float AreaX() const { return (area - 0.5f) * (barWidth - AreaWidth() + 2 * overhang); }

    float fishTravelled = 0, areaTravelled = 0;  // for the server's report

private:
    void Swim();
    void ChooseTarget(bool forceRun);
    void SetOff();
    void Accelerate();
    void Brake();
    bool HasArrived() const;
    void Rest();
    void Pull();

    struct Strength {
        float speed = 0, runChance = 0, pull = 0;
    } strength;
    FishingData::RodFactors rod;
    FishingData::GearFactors gear;

    float target = 0.5f, velocity = 0, maxVelocity = 0, acceleration = 0, deceleration = 0, targetDeceleration = 0;
    float pause = 0.25f, runCooldown = 5;
};
