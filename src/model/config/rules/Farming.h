// What seeds and trees yield, and what follows from it for an item's complexity and worth.
#pragma once
#include <cstdint>

#include "model/world/BlockType.h"

enum class PerksType : std::int32_t;

namespace ConfigData {
// How many of a block come back through its seeds and trees; above 1 it is worth farming.
double GetBlockFarmability(BlockType type);
double GetBlockFarmabilityWithBlockDropMultiplier(BlockType type, double multiplier);
bool IsBlockFarmable(BlockType type);
bool IsBlockFarmableWithPerk(BlockType type, PerksType perk);

// --- At the end of the load, for every kind whose value the blocks table leaves open
void CountAllBlocksComplexity();  // a cross-bred kind is as complex as its parents together
}  // namespace ConfigData
