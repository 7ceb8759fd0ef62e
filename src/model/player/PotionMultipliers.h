// How much harder a player hits under a potion. #pragma once
#include "model/world/BlockType.h"

namespace PotionLogic {
constexpr float GetBlockDamageMultiplierForBuffType(BlockType potion) {
    return potion == BlockType::PotionDamageBlocks || potion == BlockType::PotionDamageBlocksElixirOfFlame ? 3 : 1;
}
constexpr float GetBattleDamageMultiplierForBuffType(BlockType potion) {
    if (potion == BlockType::PotionDamageFighting) return 1.4f;
    return potion == BlockType::PotionDamageFightingNetherMiniboss1 ? 3 : 1;
}
}  // namespace PotionLogic
