// What the server decides for enemies: whom they see, when they attack and with which shots, where hidden ones appear,
// and how bosses fight. AIBase then moves them.
#include <numbers>

#include "base/Random.h"
#include "localserver/Happenings.h"
#include "localserver/Session.h"
#include "localserver/answers/Enemies.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Pick.h"

using Does = AIBehaviorType;
using enum EnemyParameter;

namespace {
// --- Shots

struct Volley {
    AIEnemyType shot{};
    int count = 1;
    float speed = 0, fastest = 0;              // random between the two if `fastest` is set
    float lifetime = 0, turn = 0;              // seconds; radians a second
    float angle = 0, spread = 0, scatter = 0;  // degrees: of the first shot, to the next one, and at random
    Vector2 place;                             // from the shooter, as if it faced right
    float wait = 0, interval = 0;              // seconds
    int range = 0;                             // tiles; 0: it shoots at nobody in particular
    bool isAimed = false, isSummoned = false;  // summoned ones appear near the players
};

std::vector<Volley> VolleysOf(const AIBase& body) {
    const Does behavior = body.GetCurrentAIBehaviorType();
    if (behavior == Does::None) return {};
    const auto& list = body.parameters[std::size_t(body.currentBehavior)];
    std::vector<Volley> volleys;
    for (std::size_t i = 0; i < VolleysIn(behavior, list); i++) {
        const auto value = [&](EnemyParameter name) { return Value(behavior, list, name, 0, i); };
        volleys.push_back({.shot = AIEnemyType(value(Shot)),
                           .count = std::clamp(int(value(Count)), 1, 8),
                           .speed = value(ShotSpeed),
                           .fastest = value(ShotFastest),
                           .lifetime = value(ShotLifetime),
                           .turn = value(ShotTurn),
                           .angle = value(Angle),
                           .spread = value(Spread),
                           .scatter = value(Scatter),
                           .place = {value(ShotX), value(ShotY)},
                           .wait = value(ShotWait),
                           .interval = value(Interval),
                           .range = int(value(Range)),
                           .isAimed = IsOneOf(behavior, {Does::AimingSpellCaster, Does::AimingMultiSpellCaster,
                                                         Does::FireOnce, Does::NetherBossWraithLemniscateBehavior}),
                           .isSummoned = behavior == Does::Summoner});
    }
    return volleys;
}

// --- Whom they see

Vector2 FeetOf(const Session& player) { return Enemies::FeetOf(player); }
bool IsThere(const Session& player) { return player.isInside && player.isReady && !player.isBeaten; }

// --- Bosses fight by a list, over and over

struct Round {
    Does behavior;
    double longest;  // seconds
};
constexpr Round laboratory[] = {{Does::TravelGround, 3.5}, {Does::HorizontalMultiShooter, 6},
                                {Does::ChargeThrough, 4},  {Does::Idle, 3},
                                {Does::TravelAir, 4},      {Does::AngleMultiShooter, 5},
                                {Does::TravelAir, 4},      {Does::PingPongShooter, 8},
                                {Does::Stomp, 6},          {Does::Idle, 3}};
// After these 22 s the wraith is back in the middle of its figure, where it began.
constexpr Round nether[] = {{Does::Patrol, 8}, {Does::NetherBossWraithLemniscateBehavior, 22}, {Does::Idle, 5}};

struct Boss {
    AIEnemyType type;
    std::span<const Round> rounds;
    std::size_t again;  // which round follows the last one
    struct Helper {     // appears with each round of that kind, and goes with it
        Does round;
        AIEnemyType type;
        Vector2 place;
    } helper;
    bool looksToMiddle = false;  // of the world

    static const Boss* Of(AIEnemyType type);
};
constexpr Boss bosses[] = {{.type = AIEnemyType::LaboratoryBoss,
                            .rounds = laboratory,
                            .again = 1,  // the first round is only its arrival
                            .helper = {Does::TravelAir, AIEnemyType::LaboratoryBossJetFlame, {0.5f, 0}},
                            .looksToMiddle = true},
                           {.type = AIEnemyType::NetherBossWraith,
                            .rounds = nether,
                            .again = 0,
                            .helper = {Does::Idle, AIEnemyType::NetherBossWraithShield, {}}}};
const Boss* Boss::Of(AIEnemyType type) {
    const auto found = std::ranges::find(bosses, type, &Boss::type);
    return found == std::end(bosses) ? nullptr : &*found;
}

class Mind {
public:
    Mind(Enemies& enemies, Enemy& enemy)
        : enemies(enemies),
          enemy(enemy),
          body(enemy.body),
          world(enemies.room.world),
          boss(Boss::Of(enemy.body.enemyType)) {}

    void Think(double seconds);

private:
    Enemies& enemies;
    Enemy& enemy;
    AIBase& body;
    const World& world;
    const Boss* boss;  // null for all others

    float Value(EnemyParameter name) const { return ::Value(body, name); }
    bool IsFree(Vector2i p) const {
        return world.IsMapPointInWorld(p) && !ConfigData::DoesBlockHaveCollider(world.GetBlockType(p));
    }

    // The nearest player within the range: all around, or along the row up to the first wall.
    Session* Seen(AILineOfSightType sight, float range) const {
        Session* nearest = nullptr;
        for (Session* player : enemies.room.players) {
            const Vector2 way = FeetOf(*player) - body.way.place;
            if (!IsThere(*player) || way.Length() > range) continue;
            if (sight == AILineOfSightType::HorizontalBlocked && !IsInRow(way)) continue;
            if (!nearest || way.Length() < (FeetOf(*nearest) - body.way.place).Length()) nearest = player;
        }
        return nearest;
    }
    bool IsInRow(Vector2 way) const {
        if (std::abs(way.y) >= 1) return false;
        const int end = int(std::lround(body.way.place.x + way.x));
        for (Vector2i p = body.way.Tile(); p.x != end; p.x += way.x < 0 ? -1 : 1)
            if (!IsFree(p)) return false;
        return true;
    }
    Session* Target() const {
        for (Session* player : enemies.room.players)
            if (IsThere(*player) && player->account->id == body.targetPlayerID) return player;
        return nullptr;
    }

    // --- What they do about it

    Session* AimOf(const Volley& volley) const;
    void Attack(double seconds);
    void Shoot(double seconds);
    void Fire(const Volley& volley, const Session* aim);
    void Summon(const Volley& volley);
    void Hide();
    void ChooseTarget();
    void Burst();
    void Fight();
    void StayNear(Does behavior, std::vector<float>& list) const;
    float FacingOf(const Session* aim) const;
};

// Patrols and guards charge or shoot at players they see, and then return to what they were doing.
void Mind::Attack(double seconds) {
    const auto& behaviors = body.Kind().behaviors;
    const bool isPatrol = body.GetCurrentAIBehaviorType() == Does::Patrol;
    if (!isPatrol && body.GetCurrentAIBehaviorType() != Does::StandAndGuard) return;
    const auto attack = std::ranges::find(behaviors, body.currentBehavior, &EnemyBehavior::next);
    enemy.rest -= seconds;
    if (attack == behaviors.end() || enemy.rest > 0) return;
    const Session* player =
        Seen(isPatrol ? AILineOfSightType(Value(Sight)) : AILineOfSightType::HorizontalBlocked, Value(Range));
    if (!player) return;
    enemy.rest = double(Value(Rest));
    const Vector2 feet = FeetOf(*player);
    std::vector<float> list = attack->parameters;
    const float speed = ::Value(attack->type, list, SpeedX);
    if (feet.x < body.way.place.x) SetValue(attack->type, list, SpeedX, -speed);
    SetValue(attack->type, list, GoalX, std::round(feet.x));
    enemies.SetTarget(enemy, player);
    enemies.Begin(enemy, int(attack - behaviors.begin()), std::move(list));
}

float Mind::FacingOf(const Session* aim) const {
    if (boss && boss->looksToMiddle) return body.way.place.x > float(world.worldSizeX) / 2 ? -1 : 1;
    if (body.direction == AIEnemyDirection::Left) return -1;
    if (body.direction == AIEnemyDirection::Right) return 1;
    if (aim) return FeetOf(*aim).x < body.way.place.x ? -1 : 1;
    return body.way.velocity.x < 0 ? -1 : 1;
}

Session* Mind::AimOf(const Volley& volley) const {
    if (volley.isAimed && volley.range == 0) return Target();
    Session* player = Seen(AILineOfSightType::Circle, volley.range > 0 ? float(volley.range) : 1e6f);
    if (!player || body.GetCurrentAIBehaviorType() != Does::HorizontalShooterGuard) return player;
    const Vector2 way = FeetOf(*player) - body.way.place;  // a cannon only sees what is in front of it
    return std::abs(way.y) < Value(RangeUpwards) + 0.5f && way.x * FacingOf(nullptr) > 0 ? player : nullptr;
}

void Mind::Shoot(double seconds) {
    const std::vector<Volley> volleys = VolleysOf(body);
    if (enemy.untilShots.size() != volleys.size()) {
        enemy.untilShots.clear();
        const bool isOnce = body.GetCurrentAIBehaviorType() == Does::AimingMultiSpellCaster;
        for (const Volley& each : volleys) enemy.untilShots.push_back(double(each.wait + (isOnce ? 0 : each.interval)));
    }
    for (std::size_t i = 0; i < volleys.size(); i++) {
        const Volley& volley = volleys[i];
        enemy.untilShots[i] -= seconds;
        if (enemy.untilShots[i] > 0 || body.GetCurrentAIBehaviorType() == Does::Stomp) continue;
        const Session* aim = AimOf(volley);
        if (!aim && (volley.range > 0 || volley.isAimed)) continue;  // fires as soon as there is somebody
        constexpr double never = 1e9;
        enemy.untilShots[i] = volley.interval > 0 ? double(volley.interval) : never;
        if (volley.isSummoned)
            Summon(volley);
        else
            Fire(volley, aim);
    }
}

// The parameters that a shot of that kind needs for its flight.
std::vector<float> FlightOf(Does flight, Vector2 velocity, const Volley& volley) {
    switch (flight) {
        case Does::ProjectileNonColliding: return {velocity.x, velocity.y, volley.lifetime};
        case Does::ProjectileNonCollidingCurve: return {velocity.x, velocity.y, volley.lifetime, volley.turn};
        case Does::ProjectileCollidingGravity: return {velocity.x, velocity.y, 9.81f};
        case Does::ProjectileHoming: return {velocity.Length(), volley.lifetime, volley.lifetime / 2, 120};
        default: return {velocity.x, velocity.y};
    }
}

void Mind::Fire(const Volley& volley, const Session* aim) {
    const EnemyKind* kind = EnemyKind::Of(volley.shot);
    if (!kind || !kind->IsShot()) return;
    const float facing = FacingOf(aim);
    // The shot waits before it flies, so it appears where its shooter will be by then.
    AIBase then = body;
    then.Step(kind->wait, enemies.Around(then, double(kind->wait)));
    const Vector2 middle = Vector2{float(body.way.size.x - 1), float(body.way.size.y - 1)} / 2;
    const Vector2 place = then.way.place + middle + Vector2{volley.place.x * facing, volley.place.y};
    constexpr float degree = std::numbers::pi_v<float> / 180;
    const Vector2 there = aim ? FeetOf(*aim) - place : Vector2{};
    for (int i = 0; i < volley.count; i++) {
        float angle = volley.angle + volley.spread * float(i) + volley.scatter * Random::Range(-0.5f, 0.5f);
        if (volley.isAimed) angle -= volley.spread * float(volley.count - 1) / 2;
        angle *= degree;
        if (volley.isAimed)
            angle += std::atan2(there.y, there.x);
        else if (facing < 0)
            angle = std::numbers::pi_v<float> - angle;
        const float speed = volley.fastest > volley.speed ? Random::Range(volley.speed, volley.fastest) : volley.speed;
        const Vector2 velocity{speed * std::cos(angle), speed * std::sin(angle)};
        const Does flight = kind->behaviors.front().type;
        enemies.Spawn(volley.shot, place, AIEnemyDirection::None, &enemy, FlightOf(flight, velocity, volley),
                      flight == Does::ProjectileHoming ? aim : nullptr);
    }
}

// They come out of the ground near players that the summoner sees, each on a tile of its own.
void Mind::Summon(const Volley& volley) {
    std::vector<Vector2i> taken;
    for (int made = 0, tries = 0; made < volley.count && tries < 50; tries++) {
        const Session* player = Seen(AILineOfSightType::Circle, float(volley.range) * 2);
        if (!player) return;
        const Vector2 feet = FeetOf(*player);
        const int around = int(volley.scatter) / 2;
        Vector2i p{int(std::lround(feet.x)) + (made == 0 ? 0 : Random::Range(-around, around + 1)),
                   int(std::lround(feet.y)) + 1};
        while (IsFree(p + Vector2i{0, -1}) && p.y > 0) p.y--;
        if (!IsFree(p) || std::ranges::count(taken, p) > 0) continue;
        taken.push_back(p);
        enemies.Spawn(volley.shot, {float(p.x), float(p.y)}, AIEnemyDirection::None, &enemy);
        made++;
    }
}

// --- Those that hide

void Mind::Hide() {
    const Does behavior = body.GetCurrentAIBehaviorType();
    if (behavior == Does::HideAndSpawn) {
        if (Session* player = Seen(AILineOfSightType(Value(Sight)), Value(Range))) {
            enemies.SetTarget(enemy, player);
            enemies.End(enemy);
        }
        return;
    }
    if (enemy.inBehavior < double(std::trunc(Value(Duration)))) return;
    const float nearest = Value(Nearest), farthest = Value(Farthest);
    Session* player = Target() ? Target() : Seen(AILineOfSightType(Value(Sight)), farthest);
    if (!player || (FeetOf(*player) - body.way.place).Length() > 3 * farthest) return enemies.SetTarget(enemy, nullptr);
    enemies.SetTarget(enemy, player);
    const Vector2 feet = FeetOf(*player);
    const Vector2i middle{int(std::lround(feet.x)), int(std::lround(feet.y))};
    const int far = int(farthest);
    for (int tries = 0; tries < 30; tries++) {
        const Vector2i p = middle + Vector2i{Random::Range(-far, far + 1), Random::Range(-far, far + 1)};
        const float distance = (Vector2{float(p.x), float(p.y)} - feet).Length();
        if (distance < nearest || distance > farthest || !IsFree(p)) continue;
        if (SpawnRequirementType(Value(Requirement)) == SpawnRequirementType::TopOfCollider &&
            (IsFree(p - Vector2i{0, 1}) || p.y == 0))
            continue;
        body.way.place = {float(p.x), float(p.y)};
        return enemies.End(enemy);
    }
}

// Enemies that fly after players choose the nearest one, and give up when that player is too far away.
void Mind::ChooseTarget() {
    const Session* target = Target();
    const float flight = Value(Farthest);
    if (target && flight >= 1 && (FeetOf(*target) - body.way.place).Length() >= flight) target = nullptr;
    enemies.SetTarget(enemy, target ? target : Seen(AILineOfSightType::Circle, Value(Range)));
}

// An enemy that explodes by itself brings no reward, but counts as killed.
void Mind::Burst() {
    if (enemy.inBehavior < double(std::trunc(Value(Duration)))) return;
    const AIBase burst = body;
    Session* player = Target();
    if (!player && !enemies.room.players.empty()) player = enemies.room.players.front();
    enemies.Remove(burst.id);
    if (burst.health > 0 && player) Happenings::Tell(&Happenings::killed, *player, burst.enemyType, burst.id);
}

// --- Bosses

// A boss stays where players can see it. The laboratory's flies right over their heads, and not far beyond.
void Mind::StayNear(Does behavior, std::vector<float>& list) const {
    constexpr float above = 1.5f, beyond = 5;  // tiles
    const Session* player = Seen(AILineOfSightType::Circle, 1e6f);
    if (!player) return;
    const Vector2 way = FeetOf(*player) + Vector2{0, above} - body.way.place;
    const auto value = [&](EnemyParameter name) { return ::Value(behavior, list, name); };
    const auto set = [&](EnemyParameter name, float to) { SetValue(behavior, list, name, to); };
    if (behavior == Does::TravelAir) {
        set(SpeedY, std::copysign(value(SpeedY), way.y));
        set(Length, std::abs(way.y));
    } else if (behavior == Does::PingPongShooter || behavior == Does::Patrol) {
        set(SpeedX, std::copysign(value(SpeedX), way.x));
        if (behavior == Does::PingPongShooter)
            set(Duration, std::min(value(Duration), (std::abs(way.x) + beyond) / std::abs(value(SpeedX))));
    }
}

void Mind::Fight() {
    const Does now = body.GetCurrentAIBehaviorType();
    const bool travels = IsOneOf(now, {Does::TravelGround, Does::ChargeThrough, Does::TravelAir, Does::Stomp}),
               hasArrived = travels && !body.isWaiting && body.way.velocity == Vector2{},
               hasBegun = body.currentBehavior >= 0 && enemy.round > 0;
    if (hasBegun && !hasArrived && enemy.inBehavior < boss->rounds[enemy.round - 1].longest) return;
    if (hasArrived && now == Does::Stomp)
        for (const Volley& shock : VolleysOf(body)) Fire(shock, nullptr);
    if (enemy.round == boss->rounds.size()) enemy.round = boss->again;
    const Does next = boss->rounds[enemy.round++].behavior;
    const int index = body.Kind().IndexOf(next);
    std::vector<float> list = body.DefaultsOf(index);
    if (IsOneOf(next, {Does::TravelGround, Does::ChargeThrough, Does::PingPongShooter}))
        SetValue(next, list, SpeedX, ::Value(next, list, SpeedX) * FacingOf(nullptr));
    StayNear(next, list);
    enemies.Begin(enemy, index, std::move(list));
    if (next == boss->helper.round)
        enemies.Spawn(boss->helper.type, body.way.place + boss->helper.place, AIEnemyDirection::None, &enemy);
}

void Mind::Think(double seconds) {
    if (boss) Fight();
    const int id = body.id;
    switch (body.GetCurrentAIBehaviorType()) {
        case Does::DyingStationary: return Burst();
        case Does::HideAndSpawn:
        case Does::Ambush: return Hide();
        case Does::GuardHomingNonColliding: return ChooseTarget();
        default: break;
    }
    Attack(seconds);
    Shoot(seconds);
    if (!enemies.Find(id) || !body.GetCurrentAIBehavior() || body.GetCurrentAIBehavior()->next < 0) return;
    switch (body.GetCurrentAIBehaviorType()) {  // these end after a while
        case Does::Idle:
            if (enemy.inBehavior >= double(Value(Duration))) enemies.End(enemy);
            break;
        case Does::AimingMultiSpellCaster:
            if (enemy.inBehavior >= double(Value(Interval))) enemies.End(enemy);
            break;
        case Does::FireOnce:
            if (enemy.inBehavior >= double(Value(ShotWait) + Value(Rest))) enemies.End(enemy);
            break;
        default: break;
    }
}
}  // namespace

void Think(Enemies& enemies, Enemy& enemy, double seconds) { Mind(enemies, enemy).Think(seconds); }
