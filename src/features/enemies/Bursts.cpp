#include "features/enemies/Bursts.h"

#include "base/Random.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/view/HitEffectAnimation.h"
#include "client/view/ParticleManager.h"
#include "client/world/WorldController.h"
#include "features/enemies/Enemies.h"
#include "features/enemies/EnemyActor.h"
#include "model/data/AIEnemyConfigData.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

void ShowBlow(Vector2 place, BlockType weapon) {
    constexpr float astray = 0.04f;
    static std::array<Ref<HitEffectAnimation>, 10> blows;  // used in turn
    static std::size_t next = 0;
    auto& blow = blows[next++ % blows.size()];
    if (!blow) blow = Node::Create("EnemyBlow")->AddComponent<HitEffectAnimation>();
    blow->Activate(place + Vector2{Random::Range(-astray, astray), Random::Range(-astray, astray)}, true, weapon);
}

void BurstOf(const AIEnemySceneActorBase& enemy) {
    const AIEnemyType type = enemy.model.enemyType;
    const WorldType world = SessionState::world->worldType;
    const bool isMachine = world == WorldType::SecretBaseLaboratory;
    if (isMachine && type == AIEnemyType::ShotgunPatrol)
        return ParticleManager::Play("ElectricityDied", enemy.Middle());
    if (!AIEnemyConfigData::GrantsXP(type)) return;
    if (isMachine) {
        if (type != AIEnemyType::SelfDestructCannon) ParticleManager::Play("RobotDied", enemy.Middle());
    } else if (world == WorldType::DeepNether || world == WorldType::GeneratedMine) {
        ParticleManager::Play("EnemyDied", enemy.Middle());
        enemy.PlaySound(SoundType::AIEnemyEnemyDieBurst);
    } else {
        ControllerHelper::worldController->DoGemBurstParticleSystemForAIEnemy(enemy.Middle());
    }
}
