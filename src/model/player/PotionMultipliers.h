// How much harder a player hits under a potion. A buff is known by its potion's block type.
#pragma once
#include "model/world/BlockType.h"

namespace PotionLogic {
constexpr float GetBlockDamageMultiplierForBuffType(std::int32_t buff) {
    const auto potion = BlockType(buff);
    return potion == BlockType::PotionDamageBlocks || potion == BlockType::PotionDamageBlocksElixirOfFlame ? 3 : 1;
}
constexpr float GetBattleDamageMultiplierForBuffType(std::int32_t buff) {
    const auto potion = BlockType(buff);
    if (potion == BlockType::PotionDamageFighting) return 1.4f;
    return potion == BlockType::PotionDamageFightingNetherMiniboss1 ? 3 : 1;
}
}  // namespace PotionLogic
