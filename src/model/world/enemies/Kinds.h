// The kinds of enemies, in two tables: what each behaviour is, and what each kind does. The server, the clients and the
// screens all use them; the numbers are sent.
#pragma once
#include <span>
#include <vector>

#include "base/Vectors.h"
#include "model/config/EnemyTypes.h"
#include "model/world/BlockType.h"

// clang-format off
enum class AIBehaviorType : std::int16_t {
    None, PingPong, Walk, StandAndGuard, Charge, ChargeThrough, AimingSpellCaster, HorizontalShooter,
    ProjectileColliding, ProjectileNonColliding, ProjectileNonCollidingCurve, Patrol, MultiSpellCaster,
    GuardHomingNonColliding, AimingMultiSpellCaster, PingPongShooter, DyingStationary, HorizontalMultiShooter, Idle,
    TravelAir, TravelGround, ProjectileNonCollidingGravity, ProjectileCollidingGravity, AngleMultiShooter, Stomp,
    HorizontalShooterGuard, ProjectileHoming, NetherBossWraithLemniscateBehavior, HideAndSpawn, Summoner, FireOnce,
    Ambush, TravelToPlayer, END_OF_ENUM
};
// How an enemy looks for players.
enum class AILineOfSightType : std::int32_t { None, HorizontalBlocked, Circle };
// Where a hidden one can come out.
enum class SpawnRequirementType : std::int32_t { None, FreeSpace, TopOfCollider };
// Where summoned ones appear.
enum class SummonType : std::int32_t { None, PlayerSingle, PlayerMultipleNear, PlayerMultipleScattered };
// clang-format on

struct AIDamageModel {
    AIDamageModelType type = AIDamageModelType::None;
    float multiplier = 1;
};

// One behaviour of a kind. Packets refer to it by its index in the kind's list.
struct EnemyBehavior {
    AIBehaviorType type;
    std::vector<float> parameters;  // unless the server sends others; attackers add the direction
    AIDamageModel harm = {};
    bool isImmortal = false;
    int next = -1;         // the behaviour after it; -1: the server decides
    float goesOnWith = 0;  // the speed after an attack, in the direction from before
};

struct EnemyKind {
    AIEnemyType type;
    std::vector<EnemyBehavior> behaviors;
    bool (*passes)(BlockType) = nullptr;    // whether the block lets it through
    bool (*standsOn)(BlockType) = nullptr;  // whether the block carries it, unless it flies
    float wait = -1;                        // for how many seconds a shot is invisible before it flies
    Vector2i size{1, 1};
    int first = 0;  // what it begins with; -1: the server decides

    bool IsShot() const { return wait >= 0; }
    int IndexOf(AIBehaviorType behavior) const;  // -1 if it never does that

    static const EnemyKind* Of(AIEnemyType type);  // null for others, such as the parts of larger enemies
    static std::span<const EnemyKind> All();
};

// Whether a behaviour can work with this number of parameters.
bool TakesParameters(AIBehaviorType behavior, std::size_t count);
