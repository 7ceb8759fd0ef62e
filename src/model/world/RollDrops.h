// What trees and broken blocks drop, by the odds of the blocks table.
#pragma once
#include "model/world/BlockType.h"

namespace RollDrops {
int RollD100();  // 0 to 99

bool DoesTreeDropSeed(BlockType type);
int TreeDropsBlocks(BlockType type);
int TreeDropsGems(BlockType type);
bool DoesTreeDropExtraBlock(BlockType type, float blockExtraDropMultiplier);
int BlockDropsGems(BlockType type);
}  // namespace RollDrops
