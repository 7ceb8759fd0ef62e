#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/world/BlockType.h"

class AIEnemySceneActorBase;
enum class PlayerDirection : std::int32_t;

// The enemies of the current world, as far as avatars have to do with them.
namespace AIEnemies {
Vector2 GetAIEnemyWorldPosition(int id);
void ResetDoTouchDamageByTimers();
// Hurts those within the distance, and tells the server.
void PlayerDyingExplosion(Vector2 center, Vector2i mapPoint, float distance);

// True when one of them takes the hit, which lands after `timeToWait`.
bool HitAIEnemy(float timeToWait, Vector2 touchPoint, Vector2i mapPoint, BlockType weapon);
bool HitAIEnemyByButton(float timeToWait, PlayerDirection direction, Vector2 hitterPoint, Vector2 touchPoint,
                        Vector2i hitterMapPoint, Vector2i mapPoint, BlockType weapon);
}  // namespace AIEnemies

// A mark in the dark, over the place where a hidden enemy comes out.
class AIEnemySpawnEffectAnimation : public Component {
public:
    void Activate(AIEnemySceneActorBase* enemy);
};
