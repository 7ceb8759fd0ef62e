// The local avatar's blows at enemies: finds the target of a tap or of the button, and shows the blow at once. The
// server decides its effect.
#include "client/avatar/Strike.h"
#include "client/avatar/remote/Weapons.h"
#include "features/enemies/Enemies.h"
#include "features/enemies/EnemyActor.h"
#include "features/enemies/EnemyManners.h"
#include "model/config/AvatarStates.h"
#include "model/requests/BlockRequests.h"

using Actor = AIEnemySceneActorBase;

namespace {
// The enemy nearest to the finger, among those around the tile.
Actor* NearestTo(Vector2 touch, Vector2i aimed) {
    Actor* nearest = nullptr;
    float least = 0;
    for (const auto& [id, enemy] : Actor::all) {
        if (!enemy || !enemy->CanBeHit() || !enemy->Covers(aimed, 1)) continue;
        const Vector2 way = touch - enemy->Middle();
        const float distance = way.Length();
        if (distance > enemy->Manners().reach || std::abs(way.x) > enemy->Manners().sideways ||
            (nearest && distance >= least))
            continue;
        least = distance;
        nearest = enemy.Get();
    }
    return nearest;
}

// The first enemy on the tile as seen from the avatar; on the avatar's own tile none behind it, except those that
// almost touch it.
Actor* FirstAhead(const Strike& strike) {
    constexpr float within = 0.12f;
    Actor* first = nullptr;
    float least = 0;
    for (const auto& [id, enemy] : Actor::all) {
        if (!enemy || !enemy->CanBeHit() || !enemy->Covers(strike.aimed, 0)) continue;
        const float way = strike.WayAheadTo(enemy->Middle());
        if ((strike.fromTile == strike.aimed && way <= -within) || (first && way >= least)) continue;
        least = way;
        first = enemy.Get();
    }
    return first;
}

StrikeTarget::Answer StrikeEnemy(const Strike& strike) {
    using enum StrikeTarget::Answer;
    const Vector2i aimed = strike.aimed;
    const BlockType weapon = strike.weapon;
    Actor* enemy = strike.touch ? NearestTo(*strike.touch, aimed) : FirstAhead(strike);
    if (!enemy) return Passes;
    enemy->DoTakeHitEffect(weapon);
    if (Weapons::IsBroken(weapon)) {
        Weapons::ShowBroken(weapon, aimed);
        OutgoingMessages::SendHitAirMessage(aimed);
        return Struck;
    }
    OutgoingMessages::SendHitAIEnemyMessage(aimed, enemy->model.id, Weapons::Speak(weapon, aimed));
    return Struck;
}
const StrikeTarget ENTRY{StrikeTarget::Rank::Enemy, StrikeEnemy};
}  // namespace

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
    Actor* enemy = Actor::Find(id);
    const bool isBursting = enemy && enemy->model.GetCurrentAIBehaviorType() == AIBehaviorType::DyingStationary;
    if (enemy && !isBursting) enemy->Hear({.id = id, .command = CreatureCommand::Death});
}

std::vector<AIEnemies::Seen> AIEnemies::All() {
    std::vector<Seen> seen;
    for (const auto& [id, enemy] : Actor::all)
        if (enemy)
            seen.push_back({id, enemy->model.enemyType, enemy->GetCurrentAnimation(), enemy->Middle(),
                            enemy->model.health, enemy->IsHidden(), enemy->model.drift.Astray()});
    return seen;
}
void AIEnemies::Pose(AIEnemyType type, AIEnemyAnimationAnimationNames animation, Vector2i mapPoint) {
    static int lastId = 1'000'000;  // beyond the server's ids
    Actor::Spawn({.id = ++lastId,
                  .command = CreatureCommand::Spawn,
                  .type = std::int16_t(type),
                  .place = {float(mapPoint.x), float(mapPoint.y)}});
    if (Actor* enemy = Actor::Find(lastId)) enemy->Pose(animation);
}
