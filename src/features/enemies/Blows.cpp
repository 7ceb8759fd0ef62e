// The local avatar strikes enemies: whom a finger or the button means, and what is seen at once. The server decides
// what it does.
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/remote/Weapons.h"
#include "features/enemies/Enemies.h"
#include "features/enemies/EnemyActor.h"
#include "features/enemies/EnemyManners.h"
#include "model/config/Avatar.h"
#include "model/config/AvatarStates.h"
#include "model/requests/BlockRequests.h"

using Actor = AIEnemySceneActorBase;

namespace {
// The one nearest to the finger, of those around the tile.
Actor* NearestTo(Vector2 touch, Vector2i aimed) {
    Actor* nearest = nullptr;
    float least = 0;
    for (const auto& [id, enemy] : Actor::all) {
        if (!enemy || !enemy->CanBeHit() || !enemy->Covers(aimed, 1)) continue;
        const float size = std::max(enemy->Manners().tiles.x, enemy->Manners().tiles.y);
        const Vector2 way = touch - enemy->Middle();
        const float distance = way.Length();
        if (distance > ConfigData::playerMaxTouchDistance * size ||
            std::abs(way.x) > ConfigData::playerMaxTouchXAxelDistanceAIEnemy * size || (nearest && distance >= least))
            continue;
        least = distance;
        nearest = enemy.Get();
    }
    return nearest;
}

// The first one on the tile as seen from the avatar; on its own tile nobody behind its back. Some fly right into it.
Actor* FirstAhead(PlayerDirection facing, Vector2 hitter, Vector2i hitterMapPoint, Vector2i aimed) {
    constexpr float within = 0.12f;
    const float sign = facing == PlayerDirection::Right ? 1.0f : -1.0f;
    Actor* first = nullptr;
    float least = 0;
    for (const auto& [id, enemy] : Actor::all) {
        if (!enemy || !enemy->CanBeHit() || !enemy->Covers(aimed, 0)) continue;
        const float way = (enemy->Middle().x - hitter.x) * sign;
        if ((hitterMapPoint == aimed && way <= -within) || (first && way >= least)) continue;
        least = way;
        first = enemy.Get();
    }
    return first;
}

bool Strike(Actor* enemy, Vector2i aimed, BlockType weapon) {
    if (!enemy) return false;
    enemy->DoTakeHitEffect(weapon);
    if (Weapons::IsBroken(weapon)) {
        Weapons::ShowBroken(weapon, aimed);
        OutgoingMessages::SendHitAirMessage(aimed);
        return true;
    }
    OutgoingMessages::SendHitAIEnemyMessage(aimed, enemy->model.id, Weapons::Speak(weapon, aimed));
    return true;
}
}  // namespace

bool AIEnemies::HitAIEnemy(float, Vector2 touchPoint, Vector2i mapPoint, BlockType weapon) {
    return Strike(NearestTo(touchPoint, mapPoint), mapPoint, weapon);
}
bool AIEnemies::HitAIEnemyByButton(float, PlayerDirection direction, Vector2 hitterPoint, Vector2,
                                   Vector2i hitterMapPoint, Vector2i mapPoint, BlockType weapon) {
    return Strike(FirstAhead(direction, hitterPoint, hitterMapPoint, mapPoint), mapPoint, weapon);
}

void AIEnemies::PlayerDyingExplosion(Vector2 center, Vector2i mapPoint, float distance) {
    constexpr int around = 4;  // tiles
    for (const auto& [id, enemy] : Actor::all) {
        if (!enemy || !enemy->CanBeHit() || !enemy->Covers(mapPoint, around) ||
            Distance(enemy->Middle(), center) >= distance)
            continue;
        enemy->DoTakeHitEffect(BlockType::None);
        OutgoingMessages::SendHitAIEnemyByPlayerDyingExplosionMessage(mapPoint, id);
    }
}

void AIEnemies::ResetDoTouchDamageByTimers() {
    for (const auto& [id, enemy] : Actor::all)
        if (enemy) enemy->ResetTouchDamageTimeCounters();
}

Vector2 AIEnemies::GetAIEnemyWorldPosition(int id) {
    const Actor* enemy = Actor::Find(id);
    return enemy ? enemy->Middle() : Vector2{};
}
void AIEnemies::DoAIEnemyDyingAnimationOrDestroy(int id) {
    if (Actor* enemy = Actor::Find(id)) enemy->Hear({.id = id, .command = CreatureCommand::Death});
}

std::vector<AIEnemies::Seen> AIEnemies::All() {
    std::vector<Seen> seen;
    for (const auto& [id, enemy] : Actor::all)
        if (enemy)
            seen.push_back({id, enemy->model.enemyType, enemy->GetCurrentAnimation(), enemy->Middle(),
                            enemy->model.health, enemy->IsHidden()});
    return seen;
}
void AIEnemies::Pose(AIEnemyType type, AIEnemyAnimationAnimationNames animation, Vector2i mapPoint) {
    static int lastId = 1'000'000;  // beyond the server's
    Actor::Spawn({.id = ++lastId,
                  .command = CreatureCommand::Spawn,
                  .type = std::int16_t(type),
                  .place = {float(mapPoint.x), float(mapPoint.y)}});
    if (Actor* enemy = Actor::Find(lastId)) enemy->Pose(animation);
}
