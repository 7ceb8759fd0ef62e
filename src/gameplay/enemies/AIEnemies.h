// The enemies of a world, as the local player's weapon meets them.
#pragma once
#include "base/Vectors.h"
#include "world/model/BlockType.h"

enum class PlayerDirection : std::int32_t;

namespace AIEnemies {
// True when one of them takes the hit, which lands after `timeToWait`.
bool HitAIEnemy(float timeToWait, Vector2 touchPoint, Vector2i mapPoint, BlockType weapon);
bool HitAIEnemyByButton(float timeToWait, PlayerDirection direction, Vector2 hitterPoint, Vector2 touchPoint,
                        Vector2i hitterMapPoint, Vector2i mapPoint, BlockType weapon);
}  // namespace AIEnemies
