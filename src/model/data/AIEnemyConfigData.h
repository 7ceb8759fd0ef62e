// The hit points, resistances and damage of enemies. Kinds missing in the designers' table have zeros and no name.
#pragma once
#include <string>
#include <vector>

#include "base/Vectors.h"
#include "model/config/EnemyTypes.h"

struct EnemyElements {
    std::int32_t physical = 0, fire = 0, water = 0, earth = 0, air = 0, light = 0, dark = 0;
};
struct EnemyStatistics {
    std::int32_t hitPoints = 0;
    EnemyElements resistances, damages;
    std::int32_t critChance = 0;  // percent
    std::int32_t gemDrop = 0, xpGain = 0;
    std::string name;  // shown as it is
};

namespace AIEnemyConfigData {
const EnemyStatistics& GetStatistics(AIEnemyType type);
inline std::int32_t GetMaxHitPoints(AIEnemyType type) { return GetStatistics(type).hitPoints; }
inline const EnemyElements& GetDamages(AIEnemyType type) { return GetStatistics(type).damages; }
inline const std::string& GetName(AIEnemyType type) { return GetStatistics(type).name; }
inline bool GrantsXP(AIEnemyType type) { return GetStatistics(type).xpGain > 0; }
void SetStatistics(AIEnemyType type, EnemyStatistics statistics);

Vector2 GetDamageModelKnockBack(AIDamageModelType model);  // sideways and up

// --- Spawners placed by players
std::vector<AIEnemyDirection> GetSupportedAIEnemyDirections(AIEnemyType type);
AIEnemyDirection GetAIEnemyDefaultDirection(AIEnemyType type);
bool ShouldShowAIEnemyInAISpawnerMenu(AIEnemyType type);
}  // namespace AIEnemyConfigData
