// What potions do, and when they may be drunk.
#pragma once
#include <optional>

#include "base/Vectors.h"
#include "model/world/BlockType.h"

class PlayerData;
class World;
struct PotionData;
enum class NotificationType : std::int32_t;

namespace PotionLogic {
constexpr float GetBlockDamageMultiplierForBuffType(BlockType potion) {
    return potion == BlockType::PotionDamageBlocks || potion == BlockType::PotionDamageBlocksElixirOfFlame ? 3 : 1;
}
constexpr float GetBattleDamageMultiplierForBuffType(BlockType potion) {
    if (potion == BlockType::PotionDamageFighting) return 1.4f;
    return potion == BlockType::PotionDamageFightingNetherMiniboss1 ? 3 : 1;
}

// The share of all health that it gives back at once.
constexpr float GetHealingOf(BlockType potion) {
    return potion == BlockType::PotionHealing ? 0.5f : potion == BlockType::PotionMilk ? 0.25f : 0;
}

// Nothing for who may drink it here and now: none is drunk in vain.
std::optional<NotificationType> ReasonAgainst(const PotionData& potion, const PlayerData& player, const World& world);
// Where it takes somebody who stands there; nothing for one that moves nobody, or when there is no such place.
std::optional<Vector2i> TargetOf(BlockType potion, const World& world, Vector2i from);
}  // namespace PotionLogic
