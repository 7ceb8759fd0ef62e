// An enemy, a shot or a boss: one value for all kinds, on the server and on the clients. The server decides what each
// one does, with which parameters and since when; both sides step their copies by the same rules. Nothing calls back:
// who steps an enemy, or tells it something, compares before and after.
#pragma once
#include <array>
#include <optional>
#include <string>

#include "base/Time.h"
#include "model/world/creatures/Packets.h"
#include "model/world/creatures/Way.h"
#include "model/world/enemies/Kinds.h"
#include "model/world/enemies/Parameters.h"

class AIBase;
class PlayerData;
class World;

// What an enemy can't know by itself.
struct EnemySurroundings {
    const World& world;
    DateTime now;                        // of the server
    std::optional<Vector2> target = {};  // the feet of the player that it is after, in tiles
    const AIBase* shooter = nullptr;     // who fired it
};

class AIBase {
public:
    AIEnemyType enemyType{};
    std::int32_t id = 0, parentID = -1;
    AIEnemyDirection direction{};
    Way way;  // where it is and how it moves; larger ones by their lower left tile
    bool isAlive = true;
    std::int32_t health = 0;
    std::string targetPlayerID;  // who it is after, or nothing

    int currentBehavior = -1;  // in its kind's list; -1 for none
    DateTime behaviorStart;
    std::array<std::vector<float>, 8> parameters;  // of each of its behaviours

    // --- On both sides
    static std::optional<AIBase> Spawn(AIEnemyType type, Vector2 place, AIEnemyDirection direction,
                                       const EnemySurroundings& around);  // nothing for what is no enemy
    void Step(float seconds, const EnemySurroundings& around);
    // With the parameters that it has, or its kind's.
    void Begin(int behavior, DateTime start, const EnemySurroundings& around);
    void End(const EnemySurroundings& around);  // what follows begins, if something does
    std::vector<float> DefaultsOf(int behavior) const;
    // It dies; some burst first, and die the second time.
    void Kill(const EnemySurroundings& around);

    const EnemyKind& Kind() const;
    const EnemyBehavior* GetCurrentAIBehavior() const;  // null when it does nothing
    AIBehaviorType GetCurrentAIBehaviorType() const;
    AIDamageModelType GetCurrentAIDamageModelType() const;
    bool IsImmortal() const;                                       // now; blows pass it by
    int DamagePlayerBasedOnArmor(const PlayerData& player) const;  // what its touch, or its burst, takes from him

    // Shots, charges, travels and stomps wait before they move: see `isWaiting`.
    double GetWaitTimeLeftInSeconds(DateTime now) const;  // below 0 when that is over
    double GetCurrentDuration(DateTime now) const { return (now - behaviorStart).TotalSeconds(); }

    // --- The clients' side: all that the server tells of it
    static std::optional<AIBase> Spawn(const CreaturePacket& spawn, const EnemySurroundings& around);
    void Hear(const CreaturePacket& news, const EnemySurroundings& around);
    // A frame: a little faster or slower than the server's, after whose place it strives.
    void StepAfterServer(float seconds, const EnemySurroundings& around) {
        Step(seconds * drift.Pace(seconds), around);
    }

    // --- The server's side: what it tells
    CreaturePacket SpawnPacket(DateTime now) const;
    CreaturePacket SyncPacket(DateTime now) const;
    CreaturePacket BehaviorPacket(DateTime now) const;  // with the parameters

    // --- How far its behaviour is
    bool isWaiting = false;
    std::optional<Vector2> goal;  // where its way ends by itself
    std::optional<DateTime> endsAt;
    Way beginning;      // as it was when the behaviour began
    float heading = 1;  // of its last walk: -1 for left
    Drift drift;        // of a client's copy

private:
    void Follow(const CreaturePacket& sync, float age, const EnemySurroundings& around);
};

// Of what it does now.
inline float Value(const AIBase& enemy, EnemyParameter name, float otherwise = 0) {
    const std::size_t behavior = std::size_t(enemy.currentBehavior);
    return behavior < enemy.parameters.size()
               ? Value(enemy.GetCurrentAIBehaviorType(), enemy.parameters[behavior], name, otherwise)
               : otherwise;
}
