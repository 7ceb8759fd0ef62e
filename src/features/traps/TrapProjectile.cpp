#include "features/traps/TrapProjectile.h"

#include <cmath>
#include <numbers>

#include "base/Turn.h"
#include "client/audio/AudioManager.h"
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/world/WorldController.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/EnemyTypes.h"
#include "model/config/Layers.h"
#include "model/transport/SessionState.h"
#include "model/world/Directions.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

using enum BlockType;

// Its picture points to the right.
struct ShotKind {
    BlockType shooter;
    const char* picture;
    float speed, radius;  // scene units a second; scene units
};

namespace {
constexpr ShotKind kinds[] = {{FireBallShooterTrap, "effects/shots/fire", 1.3f, 0.06f},
                              {NetherFireBallShooterTrap, "effects/shots/nether", 1.3f, 0.06f},
                              {LaserShooterTrap, "effects/shots/laser", 2.4f, 0.04f},
                              {SlimeShooterTrap, "effects/shots/slime", 1, 0.07f},
                              {AlienTurret, "effects/shots/plasma", 1.8f, 0.05f},
                              {FireballTriggerTrap, "effects/shots/fire", 1.3f, 0.06f},
                              {PirateCannon, "effects/shots/ball", 2, 0.06f},
                              {HalloweenCannon, "effects/shots/pumpkin", 2, 0.07f}};

// Projectiles that have hit something are reused.
std::vector<Ref<TrapProjectile>> all;
}  // namespace

void TrapProjectile::Fire(Vector2i trap, BlockType shooter, BlockDirection direction) {
    const Vector2i step = StepTo(direction);
    const Vector2 way{float(step.x), float(step.y)};
    if (way == Vector2()) return;                                               // it would never hit anything
    std::erase_if(all, [](const Ref<TrapProjectile>& each) { return !each; });  // those of the last world
    const auto parked = std::ranges::find_if(all, [](const auto& each) { return each->state == State::Parked; });
    if (parked != all.end()) return (*parked)->Begin(trap, shooter, way);

    Node* made = Node::Create("TrapProjectile");
    made->SetLayer(Layers::Projectiles);
    Body* body = made->AddComponent<Body>();
    body->isCircle = body->isTrigger = true;
    auto* projectile = made->AddComponent<TrapProjectile>();
    body->touched.Add(projectile, [projectile](const Contact& contact) { projectile->Touch(contact); });
    all.push_back(projectile);
    projectile->Begin(trap, shooter, way);
}

void TrapProjectile::Begin(Vector2i trap, BlockType newShooter, Vector2 newWay) {
    shooter = newShooter;
    way = newWay;
    age = 0;
    const auto* found = std::ranges::find(kinds, shooter, &ShotKind::shooter);
    kind = found == std::end(kinds) ? kinds : found;
    Body* body = node->GetComponent<Body>();
    body->size = {2 * kind->radius, 2 * kind->radius};
    body->IgnoreTile(trap);
    node->SetPosition(WorldController::ConvertMapPointToWorldPoint(trap) + way * (Physics::tileSize / 2));
    node->SetActive(true);
    state = State::Flying;
}

void TrapProjectile::Park() {
    state = State::Parked;
    node->SetActive(false);
}

void TrapProjectile::FixedStep() {
    constexpr int beyond = 3;  // tiles outside the world
    if (state != State::Flying) return;
    const Vector2 place = node->Position().XY() + way * (kind->speed * Clock::fixedDeltaTime);
    node->SetPosition(place);
    const Vector2i p = PositionConversions::ConvertWorldPointToMapPoint(place);
    const World* world = SessionState::world;
    if (!world || p.x < -beyond || p.y < -beyond || p.x > world->worldSizeX + beyond ||
        p.y > world->worldSizeY + beyond)
        Park();
}

void TrapProjectile::Update() {
    constexpr float burst = 0.2f;
    age += Clock::deltaTime;
    if (state == State::Hitting && age >= burst) Park();
}

// It flies over loose items.
void TrapProjectile::Touch(const Contact& contact) {
    const bool passes = contact.other && (contact.layer == Layers::Player || contact.layer == Layers::Collectables);
    if (state == State::Flying && !passes) HitSomething();
}

// Other players' avatars don't stop it here: their own clients decide. An avatar that survives is thrown back.
void TrapProjectile::OnTouched(Player& avatar) {
    if (state != State::Flying || !avatar.CanGiveAIEnemyDamage()) return;
    if (!avatar.HitPlayerFromBlock(shooter, avatar.GetPlayerMapPoint(), false))
        avatar.AIEnemyTouchKnockbackHelper(node->Position().XY(), AIDamageModelType::TouchKnockbackWeak);
    HitSomething();
}

// It bursts on a whole pixel of its way.
void TrapProjectile::HitSomething() {
    constexpr float pixelsPerUnit = 100;
    state = State::Hitting;
    age = 0;
    Vector2 place = node->Position().XY();
    float& along = way.x == 0 ? place.y : place.x;
    along = std::trunc(along * pixelsPerUnit) / pixelsPerUnit;
    node->SetPosition(place);
    AudioManager::Play(SoundType::GotHitFromBlock, shooter, DistanceToAvatar(node->Position().XY()));
}

void TrapProjectile::Draw(DrawList& list, const Camera&) {
    constexpr float flickersPerSecond = 9;
    const bool isFlying = state == State::Flying;
    const Sprite* picture = Sprites::Find(isFlying ? kind->picture : "effects/shots/burst");
    if (!picture) return;
    const float scale =
        isFlying ? 1 + 0.12f * std::sin(age * flickersPerSecond * 2 * std::numbers::pi_v<float>) : 0.6f + 4 * age;
    list.Add(*picture, node->Position().XY(),
             {int(isFlying ? BlockSortingLayerType::TrapProjectiles : BlockSortingLayerType::FrontWithAlpha)},
             {.tint = Color::white.WithAlpha(isFlying ? 1 : std::max(0.0f, 1 - 4 * age)),
              .scale = {scale, scale},
              .rotation = AngleOf(way)});
}
