// What seeds and trees yield, and how complex and valuable that makes an item.
#pragma once
#include <cstdint>

#include "model/world/BlockType.h"

enum class PerksType : std::int32_t;

namespace ConfigData {
// How many blocks one block yields through its seeds and trees; above 1 it is worth farming.
double GetBlockFarmability(BlockType type);
double GetBlockFarmabilityWithBlockDropMultiplier(BlockType type, double multiplier);
bool IsBlockFarmable(BlockType type);
bool IsBlockFarmableWithPerk(BlockType type, PerksType perk);

// --- Called after loading, for every kind without a value in the blocks table
void CountAllBlocksComplexity();  // a cross-bred kind is as complex as its parents together
}  // namespace ConfigData
