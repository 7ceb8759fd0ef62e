// What a pet does now. The server decides it and tells it in packets; from then on client and server move the pet by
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
    std::int64_t since = 0;  // it has looked as it does now: it stopped, or does the next thing
    Way way;
    std::string target;  // the player it attends to

    // What stays until another behaviour changes it
    std::map<AIPetBehaviorType, std::vector<float>> known;  // parameters of each, which packets may leave out
    AIPetDirection direction = AIPetDirection::Right;
    AIPetAnimationNames walkPose = AIPetAnimationNames::Walk_Neutral;
    std::int32_t seed = 0;  // of how it passes its time
    IdleAnimationState rest = IdleAnimationState::Stand;
    bool wasSick = false;

    // While it is trained: a command is done after a second
    AIPetTrainingType command = AIPetTrainingType::None, lastCommand = AIPetTrainingType::None;
    float verdict = 0;  // on the newest one: 1 done, 0 refused, -1 not understood

    void Begin(AIPetBehaviorType behavior, std::vector<float> parameters, DateTime when);
    void Change(std::vector<float> parameters, DateTime when);  // of what it does already
    void Step(const World& world, double seconds, DateTime until);
    void Take(const CreaturePacket& packet, DateTime now);  // all but syncs, which the viewer's own pace evens out
    bool IsMoving() const { return way.velocity.x != 0; }
    bool MayBeDisturbed() const;

    // --- For the server's packets
    CreaturePacket Spawning(int id, DateTime now) const;
    CreaturePacket Changing(int id, DateTime now) const;
    CreaturePacket Syncing(int id, DateTime now) const;

    static bool CanStand(const World& world, Vector2i p);
    static int PlaceOf(AIPetBehaviorType behavior);  // in the list by which most packets name it; -1 for None

private:
    void TakeParameters();
    void WalkAbout(const World& world, float seconds, DateTime until);
    void RunToTarget(const World& world, float seconds, DateTime until);
    void Arrive(float secondsAgo, DateTime until);
    void End(DateTime when);
    void Turn();
};
