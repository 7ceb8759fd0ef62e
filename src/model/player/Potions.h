// What potions do, and when they can be drunk.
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

// The share of full health that it restores at once.
constexpr float GetHealingOf(BlockType potion) {
    return potion == BlockType::PotionHealing ? 0.5f : potion == BlockType::PotionMilk ? 0.25f : 0;
}

// Whether the world's owner allows potions, including those that turn players into something else.
bool AreAllowed(const World& world);
// Why the player can't drink the potion now; nothing if they can. Potions that would have no effect are refused.
std::optional<NotificationType> ReasonAgainst(const PotionData& potion, const PlayerData& player, const World& world);
// Where it takes a player who is at `from`; nothing if it doesn't move players, or if there is no such place.
std::optional<Vector2i> TargetOf(BlockType potion, const World& world, Vector2i from);
}  // namespace PotionLogic
