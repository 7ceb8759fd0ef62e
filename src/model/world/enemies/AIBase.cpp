#include "model/world/enemies/AIBase.h"

#include <numbers>

#include "base/Log.h"
#include "model/data/AIEnemyConfigData.h"
#include "model/player/Armor.h"
#include "model/world/World.h"

using enum AIBehaviorType;
using enum EnemyParameter;

namespace {
constexpr float longestStep = 10;  // seconds; longer delays aren't made up for

// Which tiles let a moving enemy through, and what happens to it at the first one that doesn't.
enum class Through { Nothing, Ground, Air, World };
enum class AtWall { Rests, Turns, Ends, Dies };

// How an enemy moves in a behaviour. Those that attack stand still: their shots are separate enemies.
struct Conduct {
    AIBehaviorType type;
    std::size_t least, most, apart = 1;  // number of parameters; `apart` 2: every second number
    Through through = Through::Nothing;
    AtWall atWall = AtWall::Rests;
    void (*begin)(AIBase&, const EnemySurroundings&) = nullptr;                 // sets velocity and goal
    void (*steer)(AIBase&, float seconds, const EnemySurroundings&) = nullptr;  // turns it on its way
    bool needsActivity = false;  // it rests until the world's enemies are active
};

float SignOf(float number) { return number < 0 ? -1.0f : 1.0f; }

void Go(AIBase& enemy, const EnemySurroundings&) { enemy.way.velocity = {Value(enemy, SpeedX), Value(enemy, SpeedY)}; }

void ChargeAt(AIBase& enemy, const EnemySurroundings& around) {
    Go(enemy, around);
    const float braking = std::trunc(Value(enemy, Braking));
    if (braking != -1)
        enemy.goal = {std::trunc(Value(enemy, GoalX)) + braking * SignOf(enemy.way.velocity.x), enemy.way.place.y};
}
void GoFar(AIBase& enemy, const EnemySurroundings& around) {
    Go(enemy, around);
    if (const float distance = Value(enemy, Length); distance >= 0)
        enemy.goal = enemy.way.place + enemy.way.velocity.Normalized() * distance;
}

// Finds the last place below it, or wherever it goes, where all of it is free.
void FindLanding(AIBase& enemy, const EnemySurroundings& around) {
    Go(enemy, around);
    const Way& way = enemy.way;
    if (way.velocity == Vector2{}) return;
    const Swept swept = Sweep(way, 1e6f, [&](Vector2i p) {
        return around.world.IsMapPointInWorld(p) && p.y >= around.world.bedrockRows &&
               enemy.Kind().passes(around.world.GetBlockType(p));
    });
    enemy.goal = way.place;
    if (way.velocity.x != 0) enemy.goal->x = float(swept.lastOpen.x);
    if (way.velocity.y != 0) enemy.goal->y = float(swept.lastOpen.y);
}

// --- On the way

Vector2 Turned(Vector2 v, float angle) {
    const float c = std::cos(angle), s = std::sin(angle);
    return {v.x * c - v.y * s, v.x * s + v.y * c};
}
void Curve(AIBase& enemy, float seconds, const EnemySurroundings&) {
    enemy.way.velocity = Turned(enemy.way.velocity, Value(enemy, Turn) * seconds);
}
void Fall(AIBase& enemy, float seconds, const EnemySurroundings&) {
    if (enemy.way.velocity != Vector2{}) enemy.way.velocity.y -= Value(enemy, Gravity) * seconds;
}

constexpr float degree = std::numbers::pi_v<float> / 180;

void Home(AIBase& enemy, float seconds, const EnemySurroundings& around) {
    if (!around.target) {
        enemy.isAlive = false;
        return;
    }
    const float speed = Value(enemy, Speed), turn = Value(enemy, TurnDegrees), rate = turn == 0 ? 90 : turn;
    Vector2& velocity = enemy.way.velocity;
    const double flown = -enemy.GetWaitTimeLeftInSeconds(around.now);
    // After that it flies straight on. But a client that has just received it still has to aim it.
    if (flown >= double(Value(enemy, HomesFor)) && velocity != Vector2{}) return;
    const Vector2 wanted = *around.target - enemy.way.place;
    const float angle = std::atan2(wanted.y, wanted.x);
    if (velocity.x == 0 || velocity.y == 0) {
        velocity = Turned({speed, 0}, angle);
        return;
    }
    const float now = std::atan2(velocity.y, velocity.x);
    const float left = std::remainder(angle - now, 2 * std::numbers::pi_v<float>);
    velocity = Turned({speed, 0}, now + std::copysign(std::min(std::abs(left), rate * degree * seconds), left));
}

// Follows its player, and returns home if the player is gone or too far away.
void Guard(AIBase& enemy, float, const EnemySurroundings& around) {
    constexpr float near = 0.004f;  // squared
    const float speed = Value(enemy, Speed), flight = Value(enemy, Farthest);
    if (speed == 0) return;
    Way& way = enemy.way;
    if (around.target) {
        const Vector2 there = *around.target - way.place;
        if (flight < 1 || there.SquaredLength() < flight * flight) {
            way.velocity = there.SquaredLength() <= near ? way.velocity / 2 : there.Normalized() * speed;
            return;
        }
    }
    const Vector2 home{std::trunc(Value(enemy, HomeX)), std::trunc(Value(enemy, HomeY))}, there = home - way.place;
    const float squared = there.SquaredLength();
    if (squared <= near) {
        way.place = home;
        way.velocity = {};
    } else {
        way.velocity = {std::abs(there.x) * there.x / squared, std::abs(there.y) * there.y / squared};
    }
}

// A figure eight around its home. Its position only depends on the time.
double TurnsOfEight(const AIBase& enemy, DateTime now) {
    const double flown = -enemy.GetWaitTimeLeftInSeconds(now), period = double(Value(enemy, Period));
    const double faster = std::max(0.0, std::trunc(double(Value(enemy, SpeedsUpFor))));  // how long it speeds up
    if (flown <= 0 || period <= 0) return 0;
    return flown < faster ? flown * flown / (2 * period * faster) : (flown - faster / 2) / period;
}
void BeginEight(AIBase& enemy, const EnemySurroundings& around) {
    enemy.way.place = {Value(enemy, HomeX), Value(enemy, HomeY)};
    if (Value(enemy, Ends) <= 0) return;
    // It ends when it passes the middle again.
    const double period = double(Value(enemy, Period)), now = TurnsOfEight(enemy, around.now);
    enemy.endsAt = around.now.AddSeconds((std::floor(now * 2 + 1) / 2 - now) * period);
}
void FlyEight(AIBase& enemy, float, const EnemySurroundings& around) {
    if (Value(enemy, Period) <= 0) return;
    const Vector2 home{Value(enemy, HomeX), Value(enemy, HomeY)};
    enemy.way.place = home;
    if (enemy.endsAt && around.now >= *enemy.endsAt) return;
    const double angle = (std::fmod(TurnsOfEight(enemy, around.now), 1.0) - 0.25) * 2 * std::numbers::pi;
    const double scale = Value(enemy, IsRound) > 0 ? 2 / (3 - std::cos(2 * angle)) : 1;
    const Vector2 point{float(scale * std::cos(angle)) * Value(enemy, Width) / 2,
                        float(scale * std::sin(2 * angle) / 2) * Value(enemy, Height)};
    enemy.way.place = home + Turned(point, Value(enemy, Tilt) * degree);
}

// In the order of their numbers.
constexpr Conduct conducts[] = {
    {.type = None, .least = 0, .most = 0},
    {.type = PingPong, .least = 2, .most = 2, .through = Through::Air, .atWall = AtWall::Turns, .begin = Go},
    {.type = Walk, .least = 1, .most = 1, .through = Through::Ground, .atWall = AtWall::Turns, .begin = Go},
    {.type = StandAndGuard, .least = 2, .most = 2},
    {.type = Charge, .least = 4, .most = 4, .through = Through::Ground, .atWall = AtWall::Ends, .begin = ChargeAt},
    {.type = ChargeThrough, .least = 3, .most = 3, .through = Through::Ground, .atWall = AtWall::Ends, .begin = GoFar},
    {.type = AimingSpellCaster, .least = 5, .most = 7, .apart = 2},
    {.type = HorizontalShooter, .least = 3, .most = 4},
    {.type = ProjectileColliding, .least = 2, .most = 4, .through = Through::Air, .atWall = AtWall::Dies, .begin = Go},
    {.type = ProjectileNonColliding,
     .least = 3,
     .most = 3,
     .through = Through::World,
     .atWall = AtWall::Dies,
     .begin = Go},
    {.type = ProjectileNonCollidingCurve,
     .least = 4,
     .most = 4,
     .through = Through::World,
     .atWall = AtWall::Dies,
     .begin = Go,
     .steer = Curve},
    {.type = Patrol, .least = 6, .most = 6, .through = Through::Ground, .atWall = AtWall::Turns, .begin = Go},
    {.type = MultiSpellCaster, .least = 11, .most = 11},
    {.type = GuardHomingNonColliding,
     .least = 5,
     .most = 5,
     .through = Through::World,
     .steer = Guard,
     .needsActivity = true},
    {.type = AimingMultiSpellCaster, .least = 11, .most = 11},
    {.type = PingPongShooter, .least = 15, .most = 255, .through = Through::Air, .atWall = AtWall::Turns, .begin = Go},
    {.type = DyingStationary, .least = 1, .most = 1},
    {.type = HorizontalMultiShooter, .least = 1, .most = 255},
    {.type = Idle, .least = 1, .most = 1},
    {.type = TravelAir, .least = 4, .most = 4, .through = Through::Air, .atWall = AtWall::Ends, .begin = GoFar},
    {.type = TravelGround, .least = 3, .most = 3, .through = Through::Air, .atWall = AtWall::Ends, .begin = GoFar},
    {.type = ProjectileNonCollidingGravity, .least = 0, .most = 0},  // not used
    {.type = ProjectileCollidingGravity,
     .least = 3,
     .most = 4,
     .through = Through::Air,
     .atWall = AtWall::Dies,
     .begin = Go,
     .steer = Fall},
    {.type = AngleMultiShooter, .least = 1, .most = 255},
    {.type = Stomp,
     .least = 7,
     .most = 7,
     .through = Through::World,  // FindLanding has checked the way
     .atWall = AtWall::Ends,
     .begin = FindLanding},
    {.type = HorizontalShooterGuard, .least = 8, .most = 8},
    {.type = ProjectileHoming, .least = 3, .most = 4, .through = Through::Air, .atWall = AtWall::Dies, .steer = Home},
    {.type = NetherBossWraithLemniscateBehavior,
     .least = 19,
     .most = 20,
     .begin = BeginEight,
     .steer = FlyEight,
     .needsActivity = true},
    {.type = HideAndSpawn, .least = 3, .most = 255},
    {.type = Summoner, .least = 4, .most = 255},
    {.type = FireOnce, .least = 6, .most = 255},
    {.type = Ambush, .least = 6, .most = 255},
    {.type = TravelToPlayer, .least = 1, .most = 255, .through = Through::Air, .atWall = AtWall::Ends},
};
static_assert(std::size(conducts) == std::size_t(END_OF_ENUM));

const Conduct& ConductOf(AIBehaviorType type) {
    return conducts[std::size_t(type) < std::size(conducts) ? std::size_t(type) : 0];
}

// --- Moving

// Returns true if the enemy has reached the end of its behaviour.
bool Move(AIBase& enemy, const Conduct& conduct, float seconds, const EnemySurroundings& around) {
    Way& way = enemy.way;
    const World& world = around.world;
    const EnemyKind& kind = enemy.Kind();
    const int row = way.Tile().y;
    const auto isInside = [&](Vector2i p) { return world.IsMapPointInWorld(p); };
    const auto isOpen = [&](Vector2i p) {
        if (!isInside(p) || conduct.through == Through::World) return isInside(p);
        if (!kind.passes(world.GetBlockType(p))) return false;
        return conduct.through != Through::Ground || p.y != row || kind.standsOn(world.GetBlockType({p.x, p.y - 1}));
    };
    // A player has built or dug where it is: it moves on until it is out.
    const bool isStuck = !isOpen(way.Tile());
    if (isStuck) {
        static bool isTold = false;
        if (!std::exchange(isTold, true)) LogInfo("INSIDE A BLOCK OR ON AN INVALID BLOCK!");
    }
    const auto isPassable = [&](Vector2i p) { return isStuck ? isInside(p) : isOpen(p); };
    way.rounding =
        conduct.through == Through::Air && conduct.atWall == AtWall::Dies ? Way::ToNearest : Way::ByDirection;

    constexpr float farthest = 100;  // tiles, however fast it is
    const float speed = way.velocity.Length();
    if (speed == 0) return false;
    seconds = std::min(seconds, farthest / speed);
    for (int turns = 0; seconds > 0 && turns < int(farthest); turns++) {
        float now = seconds;
        bool arrives = false;
        if (enemy.goal) {
            const float needed = Dot(*enemy.goal - way.place, way.velocity) / (speed * speed);
            arrives = needed <= now;
            if (arrives) now = std::max(needed, 0.0f);
        }
        const Swept swept = Sweep(way, now, isPassable);
        if (!swept.closed) {
            way.Walk(arrives && now > 0 ? *enemy.goal : swept.end);
            return arrives;
        }
        const Vector2 stop{way.velocity.x == 0 ? way.place.x : float(swept.lastOpen.x),
                           way.velocity.y == 0 ? way.place.y : float(swept.lastOpen.y)};
        const float walked = (stop - way.place).Length();
        way.Walk(stop);
        if (conduct.atWall != AtWall::Turns) {
            if (conduct.atWall == AtWall::Dies) enemy.isAlive = false;
            return conduct.atWall == AtWall::Ends;
        }
        const auto step = [](float velocity) { return velocity == 0 ? 0 : velocity < 0 ? 1 : -1; };
        if (walked == 0 && !isPassable(swept.lastOpen + Vector2i{step(way.velocity.x), step(way.velocity.y)}))
            return false;  // it is walled in, and waits
        way.velocity = -way.velocity;
        seconds = std::abs(seconds - walked / speed);
    }
    return false;
}

// How long a patrol of this age has walked. It stands first, then walks, and so on.
double WalkedOf(const AIBase& enemy, double age) {
    const double walk = double(Value(enemy, Walks)), pause = std::max(0.0, double(Value(enemy, Pauses)));
    if (age <= 0) return 0;
    if (walk <= 0) return std::max(0.0, age - pause);
    const double round = walk + pause;
    return std::floor(age / round) * walk + std::max(0.0, std::fmod(age, round) - pause);
}
float MovingSeconds(const AIBase& enemy, float seconds, DateTime now) {
    const double age = enemy.GetCurrentDuration(now);
    switch (enemy.GetCurrentAIBehaviorType()) {
        case Patrol: return float(WalkedOf(enemy, age) - WalkedOf(enemy, age - double(seconds)));
        case PingPongShooter: {
            const float longest = Value(enemy, Duration);
            return longest <= 0 ? seconds : std::clamp(longest - (float(age) - seconds), 0.0f, seconds);
        }
        default: return seconds;
    }
}

float AgeOf(std::int64_t time, DateTime now) {
    return float(std::clamp((now - DateTime::FromTicks(time)).TotalSeconds(), 0.001, double(longestStep)));
}
DateTime StartOf(const CreaturePacket& packet, DateTime now) {
    return std::min(DateTime::FromTicks(packet.behaviorStart), now);
}
}  // namespace

bool TakesParameters(AIBehaviorType behavior, std::size_t count) {
    const Conduct& conduct = ConductOf(behavior);
    return count >= conduct.least && count <= conduct.most && (count - conduct.least) % conduct.apart == 0;
}

// --- Its facts

const EnemyKind& AIBase::Kind() const {
    static const EnemyKind none{};
    const EnemyKind* kind = EnemyKind::Of(enemyType);
    return kind ? *kind : none;
}
const EnemyBehavior* AIBase::GetCurrentAIBehavior() const {
    const auto& all = Kind().behaviors;
    return std::size_t(currentBehavior) < all.size() ? &all[std::size_t(currentBehavior)] : nullptr;
}
AIBehaviorType AIBase::GetCurrentAIBehaviorType() const {
    const EnemyBehavior* behavior = GetCurrentAIBehavior();
    return behavior ? behavior->type : None;
}
AIDamageModelType AIBase::GetCurrentAIDamageModelType() const {
    const EnemyBehavior* behavior = GetCurrentAIBehavior();
    return behavior ? behavior->harm.type : AIDamageModelType::None;
}
bool AIBase::IsImmortal() const {
    const EnemyBehavior* behavior = GetCurrentAIBehavior();
    return !behavior || behavior->isImmortal;
}

int AIBase::DamagePlayerBasedOnArmor(const PlayerData& player) const {
    const AIDamageModelType type = GetCurrentAIDamageModelType();
    if (type == AIDamageModelType::None || (!isAlive && type != AIDamageModelType::AfterDeath)) return 0;
    const int harm = HarmThrough(AIEnemyConfigData::GetDamages(enemyType), ProtectionOf(player));
    return int(GetCurrentAIBehavior()->harm.multiplier * float(std::max(1, harm)));
}

double AIBase::GetWaitTimeLeftInSeconds(DateTime now) const {
    const float wait = Value(*this, Wait, std::max(0.0f, Kind().wait));
    return double(wait) - GetCurrentDuration(now);
}

// --- What it does

std::optional<AIBase> AIBase::Spawn(AIEnemyType type, Vector2 place, AIEnemyDirection direction,
                                    const EnemySurroundings& around) {
    const EnemyKind* kind = EnemyKind::Of(type);
    if (!kind) return std::nullopt;
    AIBase enemy;
    enemy.enemyType = type;
    enemy.direction = direction;
    enemy.way = {.place = place, .size = kind->size};
    enemy.health = AIEnemyConfigData::GetMaxHitPoints(type);
    if (around.shooter) enemy.parentID = around.shooter->id;
    enemy.Begin(kind->first, around.now, around);
    return enemy;
}

std::vector<float> AIBase::DefaultsOf(int behavior) const {
    const EnemyBehavior& row = Kind().behaviors.at(std::size_t(behavior));
    std::vector<float> list = row.parameters;
    const Vector2i home = way.Tile();
    SetValue(row.type, list, HomeX, float(home.x));
    SetValue(row.type, list, HomeY, float(home.y));
    return list;
}

void AIBase::Begin(int behavior, DateTime start, const EnemySurroundings& around) {
    if (std::size_t(behavior) >= Kind().behaviors.size()) return;
    if (GetCurrentAIBehaviorType() == Patrol && way.velocity.x != 0) heading = SignOf(way.velocity.x);
    currentBehavior = behavior;
    behaviorStart = start;
    way.velocity = {};
    way.walked = 0;
    goal.reset();
    endsAt.reset();
    std::vector<float>& list = parameters[std::size_t(behavior)];
    if (list.empty()) list = DefaultsOf(behavior);
    const Conduct& conduct = ConductOf(GetCurrentAIBehaviorType());
    if (!list.empty() && !TakesParameters(conduct.type, list.size())) {
        LogError("Invalid parameters!");
        list.clear();
    }
    if (conduct.begin && !list.empty()) conduct.begin(*this, around);
    isWaiting = Kind().IsShot() || Has(conduct.type, Wait);
    beginning = way;
}

// The behaviour has ended on its own.
void AIBase::End(const EnemySurroundings& around) {
    const EnemyBehavior* ended = GetCurrentAIBehavior();
    way.velocity = {};
    goal.reset();
    if (!ended || ended->next < 0) return;
    const std::size_t next = std::size_t(ended->next);
    parameters[next] = DefaultsOf(ended->next);
    const EnemyBehavior& follows = Kind().behaviors[next];
    if (follows.goesOnWith != 0) SetValue(follows.type, parameters[next], SpeedX, heading * follows.goesOnWith);
    Begin(ended->next, around.now, around);
}

void AIBase::Kill(const EnemySurroundings& around) {
    const int bursting = Kind().IndexOf(DyingStationary);
    if (isAlive && bursting >= 0 && currentBehavior != bursting) return Begin(bursting, around.now, around);
    isAlive = false;
    health = 0;
}

void AIBase::Step(float seconds, const EnemySurroundings& around) {
    const Conduct& conduct = ConductOf(GetCurrentAIBehaviorType());
    if (!isAlive || (conduct.through == Through::Nothing && !conduct.steer)) return;
    if (conduct.needsActivity && around.world.aiEnemyState != AIEnemyActionState::Active) return;
    if (isWaiting) {
        if (Kind().IsShot() && !(around.shooter && around.shooter->isAlive)) return Kill(around);
        const double left = GetWaitTimeLeftInSeconds(around.now);
        if (left > 0) return;
        isWaiting = false;
        seconds = float(-left);
        if (conduct.type == TravelToPlayer) {
            const float speed = Value(*this, Speed);
            const bool hasNoWay = parameters[std::size_t(currentBehavior)].size() > 2 && Value(*this, Length) == 0;
            if (!around.target || speed == 0 || hasNoWay) return End(around);
            goal = around.target;
            way.velocity = (*goal - way.place).Normalized() * speed;
            if (way.velocity == Vector2{}) return End(around);
        }
    }
    seconds = std::clamp(seconds, 0.0f, longestStep);
    if (Has(conduct.type, Lifetime)) {
        const double flown = -GetWaitTimeLeftInSeconds(around.now) - double(seconds);
        if (flown >= double(Value(*this, Lifetime))) return Kill(around);
    }
    bool hasEnded = false;
    seconds = MovingSeconds(*this, seconds, around.now);
    if (!conduct.steer) {
        hasEnded = Move(*this, conduct, seconds, around);
    } else {
        // In short stretches, each with the velocity at its middle, so that a long step ends where many short ones do.
        constexpr float stretch = 0.05f;
        for (; isAlive && seconds > 0; seconds -= stretch) {
            const float now = std::min(seconds, stretch);
            conduct.steer(*this, now / 2, around);
            if (conduct.through == Through::Nothing) break;
            if (isAlive) hasEnded = Move(*this, conduct, now, around);
            if (isAlive) conduct.steer(*this, now / 2, around);
        }
    }
    if (!isAlive) health = 0;
    if (hasEnded) End(around);
}

// --- Messages from the server

std::optional<AIBase> AIBase::Spawn(const CreaturePacket& spawn, const EnemySurroundings& around) {
    std::optional<AIBase> enemy =
        Spawn(AIEnemyType(spawn.type), spawn.place, AIEnemyDirection(spawn.direction), around);
    if (!enemy) return enemy;
    enemy->id = spawn.id;
    if (spawn.health >= 0) enemy->health = std::min(enemy->health, spawn.health);
    int behavior = enemy->Kind().first;
    if (spawn.command == CreatureCommand::SpawnWithParameters) {
        const int named = enemy->Kind().IndexOf(AIBehaviorType(spawn.behavior));
        if (named >= 0) behavior = named;
        if (behavior >= 0 && !spawn.parameters.empty()) enemy->parameters[std::size_t(behavior)] = spawn.parameters;
    }
    enemy->Begin(behavior, StartOf(spawn, around.now), around);
    enemy->way.velocity = spawn.velocity;
    enemy->way.walked = spawn.walked;
    enemy->beginning = enemy->way;
    const AIBehaviorType does = enemy->GetCurrentAIBehaviorType();
    const bool isAfterSomebody = does == TravelToPlayer || does == ProjectileHoming;  // the next packet says who it is
    if (!isAfterSomebody) enemy->Step(AgeOf(spawn.time, around.now), around);
    return enemy;
}

void AIBase::Hear(const CreaturePacket& news, const EnemySurroundings& around) {
    using enum CreatureCommand;
    const float age = AgeOf(news.time, around.now);
    const bool isKnown = std::size_t(news.behavior) < Kind().behaviors.size();
    switch (news.command) {
        case Death: return Kill(around);
        case Sync: return Follow(news, age, around);
        case UpdateBehavior:
        case UpdateBehaviorAndParameters:
            if (!isKnown) return;
            if (news.command == UpdateBehaviorAndParameters) parameters[std::size_t(news.behavior)] = news.parameters;
            Begin(news.behavior, StartOf(news, around.now), around);
            return Step(age, around);
        case UpdateParameters:
            if (!isKnown || news.behavior != currentBehavior) return;
            if (!TakesParameters(GetCurrentAIBehaviorType(), news.parameters.size()))
                return LogError("Invalid parameters!");
            parameters[std::size_t(news.behavior)] = news.parameters;
            if (const auto begin = ConductOf(GetCurrentAIBehaviorType()).begin) begin(*this, around);
            return;
        case UpdateStartTime: behaviorStart = StartOf(news, around.now); return;
        case UpdateTarget: targetPlayerID = news.target; return;
        default: return;
    }
}

// The server's copy, moved up to now, shows how far this one has strayed. Enemies that stand still take its position.
void AIBase::Follow(const CreaturePacket& sync, float age, const EnemySurroundings& around) {
    if (!isAlive) return;
    AIBase servers = *this;
    servers.way.place = sync.place;
    if (sync.parameters.size() >= 2) servers.way.velocity = sync.velocity;
    if (sync.parameters.size() >= 3) servers.way.walked = sync.walked;
    servers.Step(age, around);
    const bool hasChanged = !servers.isAlive || servers.currentBehavior != currentBehavior;
    const bool stands = servers.isWaiting || servers.way.velocity == Vector2{} ||
                        ConductOf(GetCurrentAIBehaviorType()).through == Through::Nothing;
    if (hasChanged || stands) {
        servers.drift = {};
    } else {
        if (!drift.Correct(way, servers.way)) return;
        servers.drift = drift;
    }
    *this = std::move(servers);
}

CreaturePacket AIBase::SpawnPacket(DateTime now) const {
    // For an enemy that waits first, clients catch up from its state at the beginning.
    const bool hasWaited = Kind().IsShot() || Has(GetCurrentAIBehaviorType(), Wait);
    const Way& from = hasWaited ? beginning : way;
    return {.time = now.ticks,
            .id = id,
            .command = CreatureCommand::SpawnWithParameters,
            .behavior = std::int16_t(GetCurrentAIBehaviorType()),
            .behaviorStart = behaviorStart.ticks,
            .parameters = currentBehavior < 0 ? std::vector<float>{} : parameters[std::size_t(currentBehavior)],
            .type = std::int16_t(enemyType),
            .direction = std::uint8_t(direction),
            .place = from.place,
            .velocity = from.velocity,
            .walked = from.walked,
            .parent = parentID,
            .health = health < AIEnemyConfigData::GetMaxHitPoints(enemyType) ? health : -1};
}
CreaturePacket AIBase::SyncPacket(DateTime now) const {
    return {.time = now.ticks,
            .id = id,
            .command = CreatureCommand::Sync,
            .behavior = std::int16_t(GetCurrentAIBehaviorType()),
            .parameters = {way.velocity.x, way.velocity.y, way.walked},
            .place = way.place};
}
CreaturePacket AIBase::BehaviorPacket(DateTime now) const {
    return {.time = now.ticks,
            .id = id,
            .command = CreatureCommand::UpdateBehaviorAndParameters,
            .behavior = std::int16_t(currentBehavior),
            .behaviorStart = behaviorStart.ticks,
            .parameters = currentBehavior < 0 ? std::vector<float>{} : parameters[std::size_t(currentBehavior)]};
}
