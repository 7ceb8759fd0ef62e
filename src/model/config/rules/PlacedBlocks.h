// What kinds of placed things there are, and how they behave on their own.
#pragma once
#include "base/Vectors.h"
#include "model/config/ItemTypes.h"
#include "model/config/rules/BlockSets.h"
#include "model/world/WorldEnums.h"

namespace ConfigData {
#include "model/config/rules/PlacedBlocks.def"

BlockType GetConnectedWaterForWaterFall(BlockType type);  // the liquid that it pours; None for other blocks

// --- Platforms that open under one's feet: seconds until then, and the frame at which the ground is gone
float GetOpenAfterTouchDelayTime(BlockType type);
std::int32_t GetOpenAfterTouchDelayDeactivateColliderFrame(BlockType type);

// --- Things that change from time to time, and the prize in them
std::int64_t GetChangeTicks(BlockType type);
BlockType GetPrizeBlockTypeByChangeBlock(BlockType type);

Vector3 GetBlockEffectEulerAnglesByDirection(BlockDirection direction);
BlockType ConvertBlockTypeToSplashBlockType(BlockType type);  // what the avatar's landing splashes like
bool CanPlaceSeedTopOf(BlockType type);
bool IsBlockOnlyRatingBoard(BlockType type);  // of the world that the player is in
}  // namespace ConfigData
