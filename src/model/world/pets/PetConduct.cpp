#include "model/world/pets/PetConduct.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/world/World.h"

using enum AIPetBehaviorType;

namespace {
enum class Moves { No, ToAndFro, ToTarget };
enum class Value {
    Velocity,
    Speed,
    Distance,
    Target,
    WalkPose,
    Seed,
    Rest,
    Command,
    Verdict,
    Facing,
    WasSick,
    Stands,
    Place,
    FromHome,
    Ignored
};

// The properties of the fifteen behaviours. Packets refer to them by their index here.
struct Row {
    AIPetBehaviorType type;
    Moves moves;
    float seconds;            // until it ends on its own; 0: never
    AIPetBehaviorType after;  // None: the server decides
    std::vector<Value> values;
    std::size_t leastValues = 99;  // if some may be missing
};
const std::array<Row, 15>& Rows() {
    using enum Moves;
    using enum Value;
    static const std::array<Row, 15> rows{{
        {Walk, ToAndFro, 0, Idle, {Velocity, Distance, Seed, Rest}},
        {Idle, No, 0, None, {Ignored, WalkPose, Place}, 2},
        {TravelGround, ToTarget, 0, Sleep, {Speed, Target}},
        {Sleep, No, 0, None, {Ignored, WalkPose}},
        {Greet, No, 0, None, {Ignored, WalkPose}},
        {Aggressive, ToTarget, 0, None, {Speed, Target, Stands}},
        {Follow, ToTarget, 0, None, {Speed, Target, WalkPose, Seed}},
        {Train, ToTarget, 0, None, {Speed, Target, WalkPose, Seed, Rest, Command, Verdict}},
        {Feed, No, 3, Idle, {Facing, Seed, Rest}},
        {Heal, No, 3, Idle, {Facing, Seed, Rest, WasSick}},
        {Clean, No, 3, Idle, {Facing, Seed, Rest}},
        {Pet, No, 3, Idle, {Facing, Seed, Rest}},
        {Freeze, No, 0, None, {Ignored, FromHome}},
        {LevelUp, No, 0, None, {Ignored, WalkPose, Seed, Rest}},
        {Adventure, No, 0, None, {Ignored, FromHome}},
    }};
    return rows;
}
const Row& RowOf(AIPetBehaviorType type) { return Rows()[std::size_t(std::max(0, PetConduct::PlaceOf(type)))]; }

template <class E>
E Known(float number, E end) {
    const int value = Truncated<std::int32_t>(number);
    return value >= 0 && value < int(end) ? E(value) : E();
}
// Rounded as in packets, so that client and server use the same values.
std::vector<float> Rounded(std::vector<float> parameters) {
    constexpr float fraction = 256;
    for (float& each : parameters) each = std::nearbyint(each * fraction) / fraction;
    return parameters;
}
bool IsHeldPose(AIPetTrainingType command) {
    return command != AIPetTrainingType::None && command != AIPetTrainingType::Jump &&
           command != AIPetTrainingType::Talk;
}
}  // namespace

int PetConduct::PlaceOf(AIPetBehaviorType behavior) {
    const auto found = std::ranges::find(Rows(), behavior, &Row::type);
    return found == Rows().end() ? -1 : int(found - Rows().begin());
}

bool PetConduct::MayBeDisturbed() const { return PlaceOf(behavior) >= 0 && PlaceOf(behavior) <= PlaceOf(Follow); }

bool PetConduct::CanStand(const World& world, Vector2i p) {
    if (!world.IsMapPointInWorld(p)) return false;
    const BlockType here = world.GetBlockType(p), below = world.GetBlockType(p - Vector2i{0, 1});
    const bool isFree =
        !ConfigData::DoesBlockHaveCollider(here) || ConfigData::IsBlockPlatform(here) || ConfigData::IsBlockHatch(here);
    const bool isHarmlessTrap = ConfigData::IsBlockTrap(below) && !ConfigData::IsBlockInstakill(below);
    return isFree && ConfigData::DoesBlockHaveCollider(below) &&
           (ConfigData::IsDefaultLogicBlock(below) || ConfigData::IsBlockPlatform(below) || isHarmlessTrap);
}

// --- Beginning and ending

void PetConduct::Begin(AIPetBehaviorType next, std::vector<float> newParameters, DateTime when) {
    if (PlaceOf(next) < 0) return;
    behavior = next;
    std::vector<float>& own = known[next];
    if (!newParameters.empty()) own = Rounded(std::move(newParameters));
    parameters = own;
    start = since = when.ticks;
    way.velocity = {};
    way.walked = 0;
    lastCommand = AIPetTrainingType::None;
    TakeParameters();
}

void PetConduct::Change(std::vector<float> newParameters, DateTime when) {
    parameters = known[behavior] = Rounded(std::move(newParameters));
    since = when.ticks;
    way.velocity = {};
    TakeParameters();
}

void PetConduct::TakeParameters() {
    const Row& row = RowOf(behavior);
    command = AIPetTrainingType::None;
    const std::size_t most = row.values.size(), least = std::min(most, row.leastValues);
    if (parameters.size() < least || parameters.size() > most) {
        if (!parameters.empty()) LogError("Invalid parameters!");
        return;
    }
    float speed = 0, target = way.place.x;
    AIPetTrainingType wanted{};
    for (std::size_t i = 0; i < parameters.size(); i++) {
        const float value = parameters[i];
        switch (row.values[i]) {
            case Value::Velocity: way.velocity.x = value; break;
            case Value::Speed: speed = std::abs(value); break;
            case Value::Target: target = value; break;
            case Value::WalkPose: walkPose = Known(value, AIPetAnimationNames::END_OF_THE_ENUM); break;
            case Value::Seed: seed = Truncated<std::int32_t>(value); break;
            case Value::Rest: rest = Known(value, IdleAnimationState(3)); break;
            case Value::Command: wanted = Known(value, AIPetTrainingType::END_OF_ENUM); break;
            case Value::Verdict: verdict = value; break;
            case Value::Facing: direction = Known(value + 0.5f, AIPetDirection::END_OF_THE_ENUM); break;
            case Value::WasSick: wasSick = value > 0; break;
            case Value::Stands:
                rest = value >= 0.5f || kind == AIPetType::Slime ? IdleAnimationState::Stand : IdleAnimationState::Sit;
                break;
            case Value::Place: way.place.x = value; break;
            case Value::FromHome: way.place.x = home + value; break;
            case Value::Distance:
            case Value::Ignored: break;
        }
    }
    if (behavior == Follow) rest = IdleAnimationState::Stand;
    if (behavior == Train) {
        // A pose that it already holds isn't taken again.
        const bool isNew = verdict < 1 || !IsHeldPose(wanted) || wanted != lastCommand;
        const bool isThere = std::nearbyint(way.place.x) == std::nearbyint(target);
        if (wanted == AIPetTrainingType::Come ? verdict < 1 || !isThere : isNew) command = wanted;
        if (command != AIPetTrainingType::Come || verdict < 1) speed = 0;
    }
    if (speed > 0 && way.place.x != target) way.velocity.x = way.place.x > target ? -speed : speed;
    Turn();
}

void PetConduct::Turn() {
    if (IsMoving()) direction = way.velocity.x > 0 ? AIPetDirection::Right : AIPetDirection::Left;
}

void PetConduct::End(DateTime when) {
    const AIPetBehaviorType next = RowOf(behavior).after;
    way.velocity = {};
    since = when.ticks;
    if (next == None) return;
    behavior = next;
    start = when.ticks;
    way.walked = 0;
    parameters.clear();
}

// --- Moving

void PetConduct::Step(const World& world, double seconds, DateTime until) {
    if (world.aiPetState != AIPetActionState::Active || seconds <= 0) return;
    const Row& row = RowOf(behavior);
    if (IsMoving() && row.moves == Moves::ToAndFro) WalkAbout(world, float(seconds), until);
    if (IsMoving() && row.moves == Moves::ToTarget) RunToTarget(world, float(seconds), until);
    const DateTime end = DateTime::FromTicks(start).AddSeconds(row.seconds);
    if (row.seconds > 0 && until >= end) End(end);
    if (command != AIPetTrainingType::None && !IsMoving() && until.ticks - since >= TimeSpan::ticksPerSecond) {
        if (verdict >= 1) lastCommand = command == AIPetTrainingType::Come ? AIPetTrainingType::Stand : command;
        command = AIPetTrainingType::None;
    }
}

namespace {
// Goes as far as the way is free. The world's edges are walls. A pet that is walled in or has lost the ground moves on
// until it is out.
struct Stride {
    float end;       // column
    bool isStopped;  // before the end of the step
};
Stride StrideOf(const World& world, const Way& way, float seconds) {
    const auto isOpen = [&](Vector2i p) { return PetConduct::CanStand(world, p); };
    const Swept swept = Sweep(way, seconds, isOpen);
    const float inside = std::clamp(swept.end.x, 0.f, float(world.worldSizeX - 1));
    if (swept.closed && isOpen(way.Tile())) {
        const float last = float(swept.lastOpen.x);
        const bool isAhead = way.velocity.x > 0 ? last > way.place.x : last < way.place.x;
        return {isAhead ? last : way.place.x, true};
    }
    return {inside, inside != swept.end.x};
}
}  // namespace

// Walks to and fro between obstacles, until it has covered its distance.
void PetConduct::WalkAbout(const World& world, float seconds, DateTime until) {
    constexpr float closeEnough = 0.001f;
    const float distance = parameters.size() > 1 ? parameters[1] : 0, speed = std::abs(way.velocity.x);
    int turnsOnTheSpot = 0;
    while (true) {
        const float left = distance - way.walked;
        if (left < closeEnough) return End(until.AddSeconds(-double(seconds)));
        if (seconds <= 0) return;
        const float step = std::min(seconds, left / speed);
        const Stride stride = StrideOf(world, way, step);
        const float gone = std::abs(stride.end - way.place.x);
        way.Walk({stride.end, way.place.y});
        seconds -= stride.isStopped ? gone / speed : step;
        turnsOnTheSpot = gone > 0 ? 0 : turnsOnTheSpot + 1;
        if (turnsOnTheSpot == 2) return End(until.AddSeconds(-double(std::max(0.f, seconds))));
        if (!stride.isStopped) continue;
        way.velocity.x = -way.velocity.x;
        Turn();
    }
}

void PetConduct::RunToTarget(const World& world, float seconds, DateTime until) {
    const float target = parameters.size() > 1 ? parameters[1] : way.place.x, speed = std::abs(way.velocity.x);
    const float toGo = (target - way.place.x) * (way.velocity.x > 0 ? 1.f : -1.f);
    if (toGo <= 0) return Arrive(seconds, until);
    const float step = std::min(seconds, toGo / speed);
    const Stride stride = StrideOf(world, way, step);
    const float gone = std::abs(stride.end - way.place.x);
    way.Walk({stride.isStopped || step == seconds ? stride.end : target, way.place.y});
    if (stride.isStopped || step < seconds) Arrive(seconds - gone / speed, until);
}

void PetConduct::Arrive(float secondsAgo, DateTime until) { End(until.AddSeconds(-double(std::max(0.f, secondsAgo)))); }

// --- Packets

void PetConduct::Take(const CreaturePacket& packet, DateTime now) {
    using enum CreatureCommand;
    const auto started = [&] { return DateTime::FromTicks(std::min(packet.behaviorStart, now.ticks)); };
    const auto atPlace = [&] {
        return packet.behavior >= 0 && std::size_t(packet.behavior) < Rows().size()
                   ? Rows()[std::size_t(packet.behavior)].type
                   : AIPetBehaviorType::None;
    };
    switch (packet.command) {
        case Spawn:
        case SpawnWithParameters:
            kind = Known(packet.type, AIPetType::END_OF_ENUM);
            way.place = {packet.place.x, std::nearbyint(packet.place.y)};
            Begin(Known(packet.behavior, AIPetBehaviorType::END_OF_ENUM), packet.parameters, started());
            if (packet.direction == int(AIPetDirection::Left) || packet.direction == int(AIPetDirection::Right))
                direction = AIPetDirection(packet.direction);
            way.velocity = {packet.velocity.x, 0};
            way.walked = packet.walked;
            break;
        case UpdateBehavior: Begin(atPlace(), {}, started()); break;
        case UpdateBehaviorAndParameters: Begin(atPlace(), packet.parameters, started()); break;
        case UpdateParameters:
            if (atPlace() == behavior) Change(packet.parameters, DateTime::FromTicks(std::min(packet.time, now.ticks)));
            break;
        case UpdateStartTime: start = packet.behaviorStart; break;
        case UpdateTarget: target = packet.target; break;
        default: break;
    }
}

namespace {
CreaturePacket About(int id, CreatureCommand command, DateTime now) {
    CreaturePacket packet;
    packet.time = now.ticks;
    packet.id = id;
    packet.command = command;
    return packet;
}
}  // namespace

CreaturePacket PetConduct::Spawning(int id, DateTime now) const {
    CreaturePacket packet = About(id, CreatureCommand::SpawnWithParameters, now);
    packet.type = std::int16_t(kind);
    packet.direction = std::uint8_t(direction);
    packet.place = way.place;
    packet.velocity = way.velocity;
    packet.walked = way.walked;
    packet.behavior = std::int16_t(behavior);
    packet.behaviorStart = start;
    packet.parameters = parameters;
    return packet;
}
// After a behaviour that ended on its own there are no parameters, and the longer packet couldn't be read without any.
CreaturePacket PetConduct::Changing(int id, DateTime now) const {
    using enum CreatureCommand;
    CreaturePacket packet = About(id, parameters.empty() ? UpdateBehavior : UpdateBehaviorAndParameters, now);
    packet.behavior = std::int16_t(PlaceOf(behavior));
    packet.behaviorStart = start;
    packet.parameters = parameters;
    return packet;
}
CreaturePacket PetConduct::Syncing(int id, DateTime now) const {
    CreaturePacket packet = About(id, CreatureCommand::Sync, now);
    packet.behavior = std::int16_t(behavior);
    packet.place = way.place;
    packet.parameters = {way.velocity.x, way.velocity.y, way.walked};
    return packet;
}
