// An enemy, a shot or a boss: one class for all kinds, on the server and on the clients. The server decides what each
// one does, with which parameters and since when; both sides move their copies by the same rules. There are no
// callbacks: callers compare the enemy before and after a step or a message.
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

// What an enemy has to be told about its surroundings.
struct EnemySurroundings {
    const World& world;
    DateTime now;                        // of the server
    std::optional<Vector2> target = {};  // the feet of the player it follows, in tiles
    const AIBase* shooter = nullptr;     // the enemy that fired it
};

class AIBase {
public:
    AIEnemyType enemyType{};
    std::int32_t id = 0, parentID = -1;
    AIEnemyDirection direction{};
    Way way;  // its position and movement; for larger ones those of the lower left tile
    bool isAlive = true;
    std::int32_t health = 0;
    std::string targetPlayerID;  // the player it follows; may be empty

    int currentBehavior = -1;  // in its kind's list; -1 for none
    DateTime behaviorStart;
    std::array<std::vector<float>, 8> parameters;  // of each of its behaviours

    // --- On server and clients
    static std::optional<AIBase> Spawn(AIEnemyType type, Vector2 place, AIEnemyDirection direction,
                                       const EnemySurroundings& around);  // nothing for an invalid type
    void Step(float seconds, const EnemySurroundings& around);
    // With its current parameters, or the defaults of its kind.
    void Begin(int behavior, DateTime start, const EnemySurroundings& around);
    void End(const EnemySurroundings& around);  // starts the next behaviour, if there is one
    std::vector<float> DefaultsOf(int behavior) const;
    // Kills it. Some burst first, and die the second time.
    void Kill(const EnemySurroundings& around);

    const EnemyKind& Kind() const;
    const EnemyBehavior* GetCurrentAIBehavior() const;  // null if it does nothing
    AIBehaviorType GetCurrentAIBehaviorType() const;
    AIDamageModelType GetCurrentAIDamageModelType() const;
    bool IsImmortal() const;                                       // at the moment; hits have no effect
    int DamagePlayerBasedOnArmor(const PlayerData& player) const;  // by touching the player, or by bursting

    // Shots, charges, travels and stomps wait before they move: see `isWaiting`.
    double GetWaitTimeLeftInSeconds(DateTime now) const;  // below 0 once that is over
    double GetCurrentDuration(DateTime now) const { return (now - behaviorStart).TotalSeconds(); }

    // --- On clients: messages from the server
    static std::optional<AIBase> Spawn(const CreaturePacket& spawn, const EnemySurroundings& around);
    void Hear(const CreaturePacket& news, const EnemySurroundings& around);
    // Moves it by one frame, a little faster or slower than the server's copy, to get closer to that.
    void StepAfterServer(float seconds, const EnemySurroundings& around) {
        Step(seconds * drift.Pace(seconds), around);
    }

    // --- On the server: messages to clients
    CreaturePacket SpawnPacket(DateTime now) const;
    CreaturePacket SyncPacket(DateTime now) const;
    CreaturePacket BehaviorPacket(DateTime now) const;  // with the parameters

    // --- The state of its behaviour
    bool isWaiting = false;
    std::optional<Vector2> goal;  // where its movement ends
    std::optional<DateTime> endsAt;
    Way beginning;      // as it was when the behaviour began
    float heading = 1;  // of its last walk: -1 for left
    Drift drift;        // of a client's copy

private:
    void Follow(const CreaturePacket& sync, float age, const EnemySurroundings& around);
};

// A parameter of its current behaviour.
inline float Value(const AIBase& enemy, EnemyParameter name, float otherwise = 0) {
    const std::size_t behavior = std::size_t(enemy.currentBehavior);
    return behavior < enemy.parameters.size()
               ? Value(enemy.GetCurrentAIBehaviorType(), enemy.parameters[behavior], name, otherwise)
               : otherwise;
}
