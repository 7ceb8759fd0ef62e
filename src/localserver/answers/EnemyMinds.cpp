// What the server decides for enemies: whom they see, when they attack and with which shots, where the hidden come out,
// and how bosses fight. Where they move then, AIBase knows.
#include <numbers>

#include "base/Random.h"
#include "localserver/Happenings.h"
#include "localserver/Session.h"
#include "localserver/answers/Enemies.h"
#include "model/config/blocks/BlockTable.h"

using Does = AIBehaviorType;

namespace {
// --- Shots. Twelve behaviours describe them, each in its own order.

struct Volley {
    AIEnemyType shot{};
    int count = 1;
    float speed = 0, fastest = 0;              // between the two, when there are two
    float lifetime = 0, turn = 0;              // seconds; radians a second
    float angle = 0, spread = 0, scatter = 0;  // degrees: of the first, to the next, by chance
    Vector2 place;                             // from the shooter, as if it faced right
    float wait = 0, interval = 0;              // seconds
    int range = 0;                             // tiles; 0: it shoots at nobody in particular
    bool isAimed = false, isSummoned = false;  // summoned ones come out near the players
};

// Which parameter says what; -1 for what is never said. Some describe several volleys: after `first` parameters and
// their number come `lists` lists, one a column, with a value for each.
struct Columns {
    Does behavior;
    int shot, speed, fastest = -1, lifetime = -1, turn = -1, count = -1, angle = -1, spread = -1, scatter = -1, x = -1,
                     y = -1, wait = -1, interval = -1, range = -1;
    bool isAimed = false;
    std::size_t first = 0, lists = 0;
};
constexpr Columns columns[] = {
    {.behavior = Does::AimingSpellCaster,
     .shot = 4,
     .speed = 2,
     .lifetime = 3,
     .x = 5,
     .y = 6,
     .interval = 1,
     .range = 0,
     .isAimed = true},
    {.behavior = Does::HorizontalShooter, .shot = 3, .speed = 0, .wait = 2, .interval = 1},
    {.behavior = Does::HorizontalShooterGuard, .shot = 7, .speed = 0, .interval = 1, .range = 2},
    {.behavior = Does::AimingMultiSpellCaster,
     .shot = 10,
     .speed = 2,
     .lifetime = 3,
     .turn = 4,
     .count = 5,
     .angle = 7,
     .spread = 6,
     .x = 8,
     .y = 9,
     .interval = 1,
     .range = 0,
     .isAimed = true},
    {.behavior = Does::MultiSpellCaster,
     .shot = 10,
     .speed = 1,
     .lifetime = 4,
     .turn = 2,
     .count = 5,
     .angle = 6,
     .spread = 7,
     .x = 8,
     .y = 9,
     .interval = 3,
     .range = 0},
    {.behavior = Does::FireOnce, .shot = 4, .speed = 2, .lifetime = 3, .x = 6, .y = 7, .wait = 0, .isAimed = true},
    {.behavior = Does::Summoner, .shot = 2, .speed = -1, .count = 4, .scatter = 5, .interval = 1, .range = 0},
    {.behavior = Does::NetherBossWraithLemniscateBehavior,
     .shot = 7,
     .speed = 11,
     .lifetime = 12,
     .count = 8,
     .spread = 10,
     .x = 13,
     .y = 14,
     .interval = 9,
     .range = 3,
     .isAimed = true},
    {.behavior = Does::Stomp, .shot = 6, .speed = 4, .count = 3, .spread = 5},
    {.behavior = Does::HorizontalMultiShooter,
     .shot = 5,
     .speed = 0,
     .x = 3,
     .y = 4,
     .wait = 2,
     .interval = 1,
     .first = 1,
     .lists = 6},
    {.behavior = Does::AngleMultiShooter,
     .shot = 9,
     .speed = 0,
     .fastest = 1,
     .lifetime = 4,
     .angle = 2,
     .scatter = 3,
     .x = 7,
     .y = 8,
     .interval = 6,
     .first = 1,
     .lists = 10},
    {.behavior = Does::PingPongShooter,
     .shot = 10,
     .speed = 0,
     .lifetime = 3,
     .count = 4,
     .angle = 1,
     .spread = 6,
     .x = 8,
     .y = 9,
     .wait = 7,
     .interval = 2,
     .first = 4,
     .lists = 11},
};

std::vector<Volley> VolleysOf(const AIBase& body) {
    const auto row = std::ranges::find(columns, body.GetCurrentAIBehaviorType(), &Columns::behavior);
    if (row == std::end(columns)) return {};
    std::vector<float> list = body.parameters[std::size_t(body.currentBehavior)];
    if (row->behavior == Does::HorizontalShooter && list.size() == 3) list.insert(list.begin() + 2, 0.0f);
    const std::size_t lists = std::max<std::size_t>(row->lists, 1);
    const std::size_t count = row->lists == 0 ? 1 : list.size() < row->first ? 0 : (list.size() - row->first) / lists;
    std::vector<Volley> volleys;
    for (std::size_t k = 0; k < count; k++) {
        const auto value = [&](int column) {
            const std::size_t at = row->first + std::size_t(std::max(column, 0)) * (row->lists ? count : 1) + k;
            return column < 0 || at >= list.size() ? 0.0f : list[at];
        };
        volleys.push_back({.shot = AIEnemyType(value(row->shot)),
                           .count = std::clamp(int(value(row->count)), 1, 8),
                           .speed = value(row->speed),
                           .fastest = value(row->fastest),
                           .lifetime = value(row->lifetime),
                           .turn = value(row->turn),
                           .angle = value(row->angle),
                           .spread = value(row->spread),
                           .scatter = value(row->scatter),
                           .place = {value(row->x), value(row->y)},
                           .wait = value(row->wait),
                           .interval = value(row->interval),
                           .range = int(value(row->range)),
                           .isAimed = row->isAimed,
                           .isSummoned = row->behavior == Does::Summoner});
    }
    return volleys;
}

// --- Whom they see

Vector2 FeetOf(const Session& player) { return Enemies::FeetOf(player); }
bool IsThere(const Session& player) { return player.isInside && player.isReady && !player.isBeaten; }

class Mind {
public:
    Mind(Enemies& enemies, Enemy& enemy)
        : enemies(enemies), enemy(enemy), body(enemy.body), world(enemies.room.world) {}

    void Think(double seconds);

private:
    Enemies& enemies;
    Enemy& enemy;
    AIBase& body;
    const World& world;

    float Value(std::size_t index) const {
        const auto& list = body.parameters[std::size_t(body.currentBehavior)];
        return index < list.size() ? list[index] : 0;
    }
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
            if (IsThere(*player) && player->account->record.playerId == body.targetPlayerID) return player;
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

// Patrols and guards rush or shoot at whom they see, and come back to what they did.
void Mind::Attack(double seconds) {
    const auto& behaviors = body.Kind().behaviors;
    const bool isPatrol = body.GetCurrentAIBehaviorType() == Does::Patrol;
    if (!isPatrol && body.GetCurrentAIBehaviorType() != Does::StandAndGuard) return;
    const auto attack = std::ranges::find(behaviors, body.currentBehavior, &EnemyBehavior::next);
    enemy.rest -= seconds;
    if (attack == behaviors.end() || enemy.rest > 0) return;
    const Session* player =
        isPatrol ? Seen(AILineOfSightType(Value(3)), Value(4)) : Seen(AILineOfSightType::HorizontalBlocked, Value(0));
    if (!player) return;
    enemy.rest = double(Value(isPatrol ? 5 : 1));
    const Vector2 feet = FeetOf(*player);
    std::vector<float> list = attack->parameters;
    if (attack->type != Does::AimingMultiSpellCaster && feet.x < body.way.place.x) list[0] = -list[0];
    if (attack->type == Does::Charge) list[1] = std::round(feet.x);
    enemies.SetTarget(enemy, player);
    enemies.Begin(enemy, int(attack - behaviors.begin()), std::move(list));
}

float Mind::FacingOf(const Session* aim) const {
    if (body.enemyType == AIEnemyType::LaboratoryBoss)  // it always turns to the middle
        return body.way.place.x > float(world.worldSizeX) / 2 ? -1 : 1;
    if (body.direction == AIEnemyDirection::Left) return -1;
    if (body.direction == AIEnemyDirection::Right) return 1;
    if (aim) return FeetOf(*aim).x < body.way.place.x ? -1 : 1;
    return body.way.velocity.x < 0 ? -1 : 1;
}

Session* Mind::AimOf(const Volley& volley) const {
    if (volley.isAimed && volley.range == 0) return Target();
    Session* player = Seen(AILineOfSightType::Circle, volley.range > 0 ? float(volley.range) : 1e6f);
    if (!player || body.GetCurrentAIBehaviorType() != Does::HorizontalShooterGuard) return player;
    const Vector2 way = FeetOf(*player) - body.way.place;  // a cannon sees what stands before it
    return std::abs(way.y) < Value(3) + 0.5f && way.x * FacingOf(nullptr) > 0 ? player : nullptr;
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
        if (!aim && (volley.range > 0 || volley.isAimed)) continue;  // as soon as somebody comes
        constexpr double never = 1e9;
        enemy.untilShots[i] = volley.interval > 0 ? double(volley.interval) : never;
        if (volley.isSummoned)
            Summon(volley);
        else
            Fire(volley, aim);
    }
}

// What a shot of that kind needs to know for its flight.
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
    // The shot waits where it appears. Its shooter will be there when it flies.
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

// Out of the ground, near those whom it sees, each on a tile of its own.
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
        if (Session* player = Seen(AILineOfSightType(Value(0)), Value(2))) {
            enemies.SetTarget(enemy, player);
            enemies.End(enemy);
        }
        return;
    }
    if (enemy.inBehavior < double(std::trunc(Value(2)))) return;
    const float nearest = Value(4), farthest = Value(5);
    Session* player = Target() ? Target() : Seen(AILineOfSightType(Value(0)), farthest);
    if (!player || (FeetOf(*player) - body.way.place).Length() > 3 * farthest) return enemies.SetTarget(enemy, nullptr);
    enemies.SetTarget(enemy, player);
    const Vector2 feet = FeetOf(*player);
    const Vector2i middle{int(std::lround(feet.x)), int(std::lround(feet.y))};
    const int far = int(farthest);
    for (int tries = 0; tries < 30; tries++) {
        const Vector2i p = middle + Vector2i{Random::Range(-far, far + 1), Random::Range(-far, far + 1)};
        const float distance = (Vector2{float(p.x), float(p.y)} - feet).Length();
        if (distance < nearest || distance > farthest || !IsFree(p)) continue;
        if (SpawnRequirementType(Value(1)) == SpawnRequirementType::TopOfCollider &&
            (IsFree(p - Vector2i{0, 1}) || p.y == 0))
            continue;
        body.way.place = {float(p.x), float(p.y)};
        return enemies.End(enemy);
    }
}

// Those that fly after players choose the nearest, and give up when he is too far away.
void Mind::ChooseTarget() {
    const Session* target = Target();
    const float flight = Value(4);
    if (target && flight >= 1 && (FeetOf(*target) - body.way.place).Length() >= flight) target = nullptr;
    enemies.SetTarget(enemy, target ? target : Seen(AILineOfSightType::Circle, Value(3)));
}

// Who has not been struck down brings nothing, but counts.
void Mind::Burst() {
    if (enemy.inBehavior < double(std::trunc(Value(0)))) return;
    const AIBase burst = body;
    Session* player = Target();
    if (!player && !enemies.room.players.empty()) player = enemies.room.players.front();
    enemies.Remove(burst.id);
    if (burst.health > 0 && player) Happenings::Tell(&Happenings::killed, *player, burst.enemyType, burst.id);
}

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
// By then he is back in the middle of his figure, where he began it.
constexpr Round nether[] = {{Does::Patrol, 8}, {Does::NetherBossWraithLemniscateBehavior, 22}, {Does::Idle, 5}};

// A boss stays where players see him. The laboratory's flies right over their heads, and not far beyond.
void Mind::StayNear(Does behavior, std::vector<float>& list) const {
    constexpr float above = 1.5f, beyond = 5;  // tiles
    const Session* player = Seen(AILineOfSightType::Circle, 1e6f);
    if (!player) return;
    const Vector2 way = FeetOf(*player) + Vector2{0, above} - body.way.place;
    if (behavior == Does::TravelAir) {
        list[1] = std::copysign(list[1], way.y);
        list[2] = std::abs(way.y);
    } else if (behavior == Does::PingPongShooter) {
        list[0] = std::copysign(list[0], way.x);
        list[2] = std::min(list[2], (std::abs(way.x) + beyond) / std::abs(list[0]));
    } else if (behavior == Does::Patrol) {
        list[0] = std::copysign(list[0], way.x);
    }
}

void Mind::Fight() {
    const bool isInLaboratory = body.enemyType == AIEnemyType::LaboratoryBoss;
    const std::span<const Round> rounds = isInLaboratory ? std::span<const Round>(laboratory) : nether;
    const bool hasBegun = body.currentBehavior >= 0 && enemy.round > 0;
    const Does now = body.GetCurrentAIBehaviorType();
    const bool canArrive =
        now == Does::TravelGround || now == Does::ChargeThrough || now == Does::TravelAir || now == Does::Stomp;
    const bool hasArrived = canArrive && !body.isWaiting && body.way.velocity == Vector2{};
    if (hasBegun && !hasArrived && enemy.inBehavior < rounds[enemy.round - 1].longest) return;
    if (hasArrived && now == Does::Stomp)
        for (const Volley& shock : VolleysOf(body)) Fire(shock, nullptr);
    if (enemy.round == rounds.size()) enemy.round = isInLaboratory ? 1 : 0;  // it comes out only once
    const Round& next = rounds[enemy.round++];
    const int index = body.Kind().IndexOf(next.behavior);
    std::vector<float> list = body.DefaultsOf(index);
    const bool goesAcross = next.behavior == Does::TravelGround || next.behavior == Does::ChargeThrough ||
                            next.behavior == Does::PingPongShooter;
    if (isInLaboratory && goesAcross) list[0] *= FacingOf(nullptr);
    StayNear(next.behavior, list);
    enemies.Begin(enemy, index, std::move(list));
    if (!isInLaboratory && next.behavior == Does::Idle)
        enemies.Spawn(AIEnemyType::NetherBossWraithShield, body.way.place, AIEnemyDirection::None, &enemy);
    if (isInLaboratory && next.behavior == Does::TravelAir)  // its jet burns what stands below
        enemies.Spawn(AIEnemyType::LaboratoryBossJetFlame, body.way.place + Vector2{0.5f, 0}, AIEnemyDirection::None,
                      &enemy);
}

void Mind::Think(double seconds) {
    if (body.enemyType == AIEnemyType::LaboratoryBoss || body.enemyType == AIEnemyType::NetherBossWraith) Fight();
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
    switch (body.GetCurrentAIBehaviorType()) {  // these go on after a while
        case Does::Idle:
            if (enemy.inBehavior >= double(Value(0))) enemies.End(enemy);
            break;
        case Does::AimingMultiSpellCaster:
            if (enemy.inBehavior >= double(Value(1))) enemies.End(enemy);
            break;
        case Does::FireOnce:
            if (enemy.inBehavior >= double(Value(0) + Value(1))) enemies.End(enemy);
            break;
        default: break;
    }
}
}  // namespace

void Think(Enemies& enemies, Enemy& enemy, double seconds) { Mind(enemies, enemy).Think(seconds); }
