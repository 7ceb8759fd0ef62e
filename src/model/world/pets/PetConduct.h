// What a pet is doing. The server decides it and sends it in packets; from then on client and server move the pet by
// the same steps:
//     pet.Take(*ReadPacket(bytes, CreatureKind::Pet), now);
//     pet.Step(world, seconds, now);
#pragma once
#include <map>
#include <string>
#include <vector>

#include "base/Time.h"
#include "model/config/PetTypes.h"
#include "model/world/creatures/Packets.h"
#include "model/world/creatures/Way.h"

class World;

struct PetConduct {
    AIPetType kind = AIPetType::None;
    float home = 0;  // the column of the tile where it lives

    AIPetBehaviorType behavior = AIPetBehaviorType::Sleep;
    std::vector<float> parameters;
    std::int64_t start = 0;  // of the behaviour, by the server's clock
    std::int64_t since = 0;  // when its look last changed: it stopped, or began something else
    Way way;
    std::string target;  // the player it is busy with

    // Kept until another behaviour changes it
    std::map<AIPetBehaviorType, std::vector<float>> known;  // the last ones of each, as packets may leave them out
    AIPetDirection direction = AIPetDirection::Right;
    AIPetAnimationNames walkPose = AIPetAnimationNames::Walk_Neutral;
    std::int32_t seed = 0;  // for how it passes its time
    IdleAnimationState rest = IdleAnimationState::Stand;
    bool wasSick = false;

    // During training. A command is done after a second
    AIPetTrainingType command = AIPetTrainingType::None, lastCommand = AIPetTrainingType::None;
    float verdict = 0;  // for the latest one: 1 done, 0 refused, -1 not understood

    void Begin(AIPetBehaviorType behavior, std::vector<float> parameters, DateTime when);
    void Change(std::vector<float> parameters, DateTime when);  // of the current behaviour
    void Step(const World& world, double seconds, DateTime until);
    void Take(const CreaturePacket& packet, DateTime now);  // all but syncs: clients use a Drift for those
    bool IsMoving() const { return way.velocity.x != 0; }
    bool MayBeDisturbed() const;

    // --- For the server's packets
    CreaturePacket Spawning(int id, DateTime now) const;
    CreaturePacket Changing(int id, DateTime now) const;
    CreaturePacket Syncing(int id, DateTime now) const;

    static bool CanStand(const World& world, Vector2i p);
    static int PlaceOf(AIPetBehaviorType behavior);  // its index in most packets; -1 for None

private:
    void TakeParameters();
    void WalkAbout(const World& world, float seconds, DateTime until);
    void RunToTarget(const World& world, float seconds, DateTime until);
    void Arrive(float secondsAgo, DateTime until);
    void End(DateTime when);
    void Turn();
};
