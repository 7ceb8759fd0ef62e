// The server's messages about enemies: their positions and behaviour, and the effects of blows.
#include "client/audio/AudioManager.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "features/enemies/Enemies.h"
#include "features/enemies/EnemyActor.h"
#include "model/player/PlayerData.h"
#include "model/requests/NetStrings.h"
#include "model/world/World.h"

using namespace MessageReading;
using Actor = AIEnemySceneActorBase;

namespace {
void HandlePacket(const BSONObject& message) {
    const auto packet = ReadPacket(message[NetStrings::AIEnemyData].binaryValue(), CreatureKind::Enemy);
    if (!packet) return;
    if (packet->command == CreatureCommand::Spawn || packet->command == CreatureCommand::SpawnWithParameters)
        Actor::Spawn(*packet);
    else if (Actor* enemy = Actor::Find(packet->id))
        enemy->Hear(*packet);
}

Actor* EnemyOf(const BSONObject& message) {
    const BSONValue* id = message.Find(NetStrings::AIEnemyID);
    return id ? Actor::Find(id->int32Value()) : nullptr;
}

void SetHealth(Actor& enemy, const BSONObject& message) {
    const BSONValue* health = message.Find(NetStrings::HealthBarValue);
    if (!health) return;
    enemy.model.health = health->int32Value();
    if (enemy.model.enemyType == AIEnemyType::LaboratoryBoss)
        BossHealthBar::SetBossHealthBarCurrentValue(enemy.model.health);
}

void HandleHit(const BSONObject& message) {
    HandleOtherPlayerHitMessage(message);
    Actor* enemy = EnemyOf(message);
    const std::string id = IdIfAny(message);
    if (!enemy || id.empty()) return;
    constexpr auto hand = AnimationHotSpots::TopArmItem;
    enemy->DoTakeHitEffect(IsLocal(id) ? Me().hotSpotsBlockTypes[hand]
                                       : NetworkPlayers::GetOtherPlayerHotSpot(id, hand));
    SetHealth(*enemy, message);
}
void HandleHitByExplosion(const BSONObject& message) {
    Actor* enemy = EnemyOf(message);
    if (!enemy || IdIfAny(message).empty()) return;
    enemy->DoTakeHitEffect(BlockType::None);
    SetHealth(*enemy, message);
}

void HandleDamage(const BSONObject& message) {
    const bool isCritical = Get(message, NetStrings::IsCrit, false);
    if (isCritical) AudioManager::Play(SoundType::BattleCrit);
    if (!message.ContainsKey(NetStrings::PosX) || !message.ContainsKey(NetStrings::PosY)) return;
    Vector2 place = WorldController::ConvertMapPointToWorldPoint(MapPoint(message));
    if (Actor* enemy = EnemyOf(message)) {
        place = enemy->Middle();
        SetHealth(*enemy, message);
    }
    NotificationController* notes = ControllerHelper::notificationController;
    if (!notes) return;
    const std::string damage = std::to_string(Get(message, NetStrings::BattleDamage, 0));
    if (isCritical)
        notes->MakeCriticalDamageNotification(place, damage);
    else
        notes->MakeNormalDamageNotification(place, damage);
}

// Some enemies rest until this message lets them act.
void HandleState(const BSONObject& message) { CurrentWorld().aiEnemyState = Known<AIEnemyActionState>(message, "WAI"); }

const MessageTable ENTRY{
    {"WAIu", Needs::World, HandleState},  {"AI", Needs::World, HandlePacket},
    {"HAI", Needs::World, HandleHit},     {"HAIEdB", Needs::World, HandleHitByExplosion},
    {"AIHD", Needs::World, HandleDamage},
};
}  // namespace
