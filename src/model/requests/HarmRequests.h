// Reports what has hurt or killed the local avatar, and its return. Reports of damage are sent before everything else.
#pragma once
#include <string>

#include "base/Vectors.h"
#include "model/world/BlockType.h"

enum class AIEnemyType : std::int32_t;

namespace OutgoingMessages {
void HitDamageBlock(BlockType blockType, Vector2i mapPoint);
void HitFromAIEnemy(AIEnemyType enemyType, int enemyID);
void HitDamagePlayerDyingExplosion(Vector2i mapPoint, const std::string& damageDealerID);

void ForceKillPlayerByBlockHit(BlockType blockType, Vector2i mapPoint);
void ForceKillPlayerByPlayerDyingExplosionHit();
void SendDeathByColliderMessage(Vector2i mapPoint);
void SendResurrect(Vector2i mapPoint);
void SendRespawn(bool toWorldEntrance);  // at the player's wish
}  // namespace OutgoingMessages
