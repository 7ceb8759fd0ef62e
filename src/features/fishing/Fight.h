// The fight with a fish on the hook, as a value without a screen. The fish swims along a bar by itself, rests, and now
// and then runs for the far end; the player holds an area over it. Over the fish, the area fills the gauge; else the
// fish pulls and it drains. Full, the fish can be landed; empty, it is lost.
//     Fight fight(fish, rod, me.hotSpotsBlockTypes);
//     while (time >= Fight::slice) fight.Step(steering), time -= Fight::slice;
#pragma once
#include "base/Vectors.h"
#include "model/config/rules/Fishing.h"

class Fight {
public:
    static constexpr float slice = 1 / 60.0f;  // seconds: by frames, slow phones would lose what fast ones land
    // In the bar's measure. The marker's way ends before the bar does: else nobody reached a fish that has run.
    static constexpr float barWidth = 800, fishWay = 740, areaWidth = 175, overhang = 22;

    Fight() = default;
    Fight(BlockType fish, BlockType rod, std::span<const BlockType> worn, float tiresFaster = 0);  // by such a share

    void Step(int steering);  // -1 left, 1 right
    bool TryToLand();         // a press too early makes the fish run

    // --- What there is to see; places from 0, left, to 1
    float gauge = 0.5f, fish = 0.5f, area = 0.5f;
    bool isCovered = false;  // the area lies over the fish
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
