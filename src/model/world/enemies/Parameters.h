// The meaning of the numbers sent with an enemy's behaviour. Their order depends on the behaviour (Parameters.cpp).
//     Value(enemy, Wait)
#pragma once
#include <cstdint>
#include <vector>

#include "model/world/enemies/Kinds.h"

enum class EnemyParameter : std::uint8_t {
    Unused,
    // --- Its movement, in tiles and seconds
    SpeedX,
    SpeedY,
    Speed,
    Wait,      // before it moves
    Lifetime,  // from then on
    Duration,  // of the behaviour
    Length,    // below 0 it goes on until something stops it
    GoalX,
    Braking,
    Gravity,
    Turn,         // radians a second
    TurnDegrees,  // a second
    HomesFor,
    Walks,  // on patrol, in turn with Pauses
    Pauses,
    HomeX,
    HomeY,
    // --- A figure eight around its home
    Period,
    SpeedsUpFor,
    Tilt,  // degrees
    Width,
    Height,
    IsRound,
    Ends,  // when it passes the middle again
    // --- Which players it sees
    Sight,  // AILineOfSightType
    Range,
    RangeUpwards,
    Rest,  // until the next attack
    Nearest,
    Farthest,
    Requirement,  // SpawnRequirementType
    // --- Its shots
    Shot,  // AIEnemyType
    Count,
    ShotSpeed,
    ShotFastest,
    ShotLifetime,
    ShotTurn,
    Angle,  // degrees: of the first, to the next, and at random
    Spread,
    Scatter,
    ShotX,  // from the shooter, as if it faced right
    ShotY,
    ShotWait,
    Interval,
};

bool Has(AIBehaviorType behavior, EnemyParameter name);
float Value(AIBehaviorType behavior, const std::vector<float>& list, EnemyParameter name, float otherwise = 0,
            std::size_t volley = 0);
void SetValue(AIBehaviorType behavior, std::vector<float>& list, EnemyParameter name, float value);
// How many kinds of shots it fires in turn.
std::size_t VolleysIn(AIBehaviorType behavior, const std::vector<float>& list);
