// What a player's levels, perks and place allow.
#pragma once
#include <cstdint>

#include "base/Vectors.h"
#include "model/player/InventoryKey.h"

class PlayerData;
class World;
enum class PerksType : std::int32_t;

namespace ConfigData {
// --- The two progress counters. Level L begins at the total for L; players without points have level 1.
std::int32_t GetTotalXPAmountToLevel(std::int32_t xpLevel);
std::int32_t GetXPAmountInCurrentLevel(std::int32_t currentXPLevel, std::int32_t xpAmount);
std::int32_t GetXPAmountFromCurrentLevelToNextLevel(std::int32_t currentXPLevel);
std::int32_t GetXPLevel(std::int32_t xpAmount);
std::int32_t GetExperienceLevel(std::int32_t experienceAmount);
std::int32_t GetXPLevelGemReward(std::int32_t xpLevel);

// Features open when either level is high enough.
bool IsPlayerExperienceAndXPLevelHighEnough(std::int32_t experienceLevel, std::int32_t xpLevel,
                                            std::int32_t experienceLevelLimit, std::int32_t xpLevelLimit);
bool HasReachedLevel(const PlayerData& player, std::int32_t level);

bool IsAdminEditing(const PlayerData& player);  // an administrator who has chosen to edit any world

bool HasPerk(const PlayerData* player, PerksType perk);
// --- Perks change these; for null the values without perks apply
std::int32_t GetPlayerRange(const PlayerData* player);     // in tiles
std::int32_t GetQuestHourLimit(const PlayerData* player);  // hours for which a discarded quest blocks its slot
std::int32_t GetClanQuestPersonalHourLimit(const PlayerData* player);

float GetCooldownToUseFist(float multiplier);  // seconds

bool ShouldAddToInventoryBelt(const InventoryKey& key);
// Whether the recall tool may take the block at the tile back into the inventory.
bool IsBlockRecallingAllowed(BlockType type, const World* world, const PlayerData* player, Vector2i mapPoint);
}  // namespace ConfigData
