// Kinds of placed blocks, and how they behave on their own.
#pragma once
#include "base/Vectors.h"
#include "model/config/ItemTypes.h"
#include "model/config/rules/BlockSets.h"
#include "model/world/WorldEnums.h"

namespace ConfigData {
#include "model/config/rules/PlacedBlocks.def"

BlockType GetConnectedWaterForWaterFall(BlockType type);  // the liquid that it pours; None for other blocks

// --- Platforms that open when stepped on: the delay in seconds, and the animation frame at which they stop being solid
float GetOpenAfterTouchDelayTime(BlockType type);
std::int32_t GetOpenAfterTouchDelayDeactivateColliderFrame(BlockType type);

// --- Blocks that change from time to time, and the prize in them
std::int64_t GetChangeTicks(BlockType type);
BlockType GetPrizeBlockTypeByChangeBlock(BlockType type);

Vector3 GetBlockEffectEulerAnglesByDirection(BlockDirection direction);
BlockType ConvertBlockTypeToSplashBlockType(BlockType type);  // the block whose splash a landing avatar makes
bool CanPlaceSeedTopOf(BlockType type);
bool IsBlockOnlyRatingBoard(BlockType type);  // the only one in the current world
}  // namespace ConfigData
