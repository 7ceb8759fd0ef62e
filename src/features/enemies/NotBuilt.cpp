#include "base/NotBuilt.h"

#include "features/enemies/Enemies.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
bool AIEnemies::HitAIEnemy(float, Vector2, Vector2i, BlockType) { NotBuilt("AIEnemies::HitAIEnemy"); return {}; }
bool AIEnemies::HitAIEnemyByButton(float, PlayerDirection, Vector2, Vector2, Vector2i, Vector2i, BlockType) { NotBuilt("AIEnemies::HitAIEnemyByButton"); return {}; }
Vector2 AIEnemies::GetAIEnemyWorldPosition(int) { NotBuilt("AIEnemies::GetAIEnemyWorldPosition"); return {}; }
void AIEnemies::PlayerDyingExplosion(Vector2, Vector2i, float) { NotBuilt("AIEnemies::PlayerDyingExplosion"); }
void AIEnemies::ResetDoTouchDamageByTimers() { NotBuilt("AIEnemies::ResetDoTouchDamageByTimers"); }
void AIEnemySpawnEffectAnimation::Activate(AIEnemySceneActorBase*) { NotBuilt("AIEnemySpawnEffectAnimation::Activate"); }
