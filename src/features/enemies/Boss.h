// What only the laboratory's boss shows: its changes from one attack to the next, its engines, and its long death.
#pragma once

class AIEnemySceneActorBase;
enum class AIBehaviorType : std::int16_t;

namespace BossManners {
void Change(AIEnemySceneActorBase& boss, AIBehaviorType before);
void Step(AIEnemySceneActorBase& boss);
void Die(AIEnemySceneActorBase& boss);
}  // namespace BossManners
