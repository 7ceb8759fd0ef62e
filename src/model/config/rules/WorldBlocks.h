// What a tile holds, as those see it who walk, look, pick up and sit down there.
#pragma once
#include "base/Vectors.h"
#include "model/config/rules/BlockSets.h"

class PlayerData;
class World;

namespace ConfigData {
#include "model/config/rules/WorldBlocks.def"

// A solid block kills an avatar that it closes in; hatches and one-way colliders don't.
bool DoesBlockCauseDeathByCollider(BlockType type);
// The avatar's position checks take the block for empty space.
bool ShouldHandleLikeNoneBlockInPlayerPositionChecks(BlockType type);
// A plain block for the thinking of enemies.
bool IsDefaultLogicBlock(BlockType type);

bool CanSitDownWhenWearingShoes(BlockType shoes);

// --- Things that lie on a tile
bool CanPlayerPickCollectableFromBlock(BlockType type);
bool CanPlayerPickCollectableFromMapPoint(const World& world, Vector2i mapPoint, bool isPlayerVip,
                                          const PlayerData* playerData);
bool IsCollectableBlockedByColliderBlock(const World& world, Vector2i mapPoint);
}  // namespace ConfigData
