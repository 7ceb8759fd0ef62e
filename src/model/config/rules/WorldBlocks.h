// What a block means for moving, sitting down and picking things up on its tile.
#pragma once
#include "base/Vectors.h"
#include "model/config/rules/BlockSets.h"

class PlayerData;
class World;

namespace ConfigData {
#include "model/config/rules/WorldBlocks.def"

// A solid block kills an avatar that it closes in; hatches and one-way colliders don't.
bool DoesBlockCauseDeathByCollider(BlockType type);
// The checks of the avatar's position treat the block as empty space.
bool ShouldHandleLikeNoneBlockInPlayerPositionChecks(BlockType type);
// Enemies treat it as an ordinary block.
bool IsDefaultLogicBlock(BlockType type);

bool CanSitDownWhenWearingShoes(BlockType shoes);

// --- Collectables on a tile
bool CanPlayerPickCollectableFromBlock(BlockType type);
bool CanPlayerPickCollectableFromMapPoint(const World& world, Vector2i mapPoint, bool isPlayerVip,
                                          const PlayerData* playerData);
bool IsCollectableBlockedByColliderBlock(const World& world, Vector2i mapPoint);
}  // namespace ConfigData
