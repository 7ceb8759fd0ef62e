// How hard a hit is, and what pickaxes are good for.
#pragma once
#include <string>
#include <vector>

#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

namespace ConfigData {
// The damage that one hit with the held item does to the block.
std::int32_t GetHitForceFromWeaponAndBlockClass(BlockType block, BlockType topArm, float multiplier);

std::vector<BlockType> GetPickaxes();           // from the poorest, with the two special ones last
bool GetIsBlockDurabilityItem(BlockType type);  // they wear out
std::int32_t GetMiningPickaxeGemstonesDropsMin(BlockType pickaxe);
std::int32_t GetMiningPickaxeGemstonesDropsMax(BlockType pickaxe);
std::string GetMiningPickaxeGemstonesDropsText(BlockType pickaxe);  // "2-4"
std::string GetMiningPickaxeDurabilityText(BlockType pickaxe);
std::string GetMiningPickaxeEfficiencyAgainstRocksText(BlockClass pickaxeClass);

// --- For the upgrade station: 0 equal, 1 the second is better, 2 otherwise
std::int32_t CompareMiningPickaxeGemstonesDrops(BlockType compareFrom, BlockType compareTo);
std::int32_t CompareMiningPickaxeDurability(BlockType compareFrom, BlockType compareTo);
std::int32_t CompareMiningPickaxeEfficiencyAgainstRocks(BlockType compareFrom, BlockType compareTo);
}  // namespace ConfigData
