// What using an item of the inventory does: costumes, the look of a world, scrolls, treasures, fertilizers.
#pragma once
#include "model/config/rules/BlockSets.h"
#include "model/world/WorldEnums.h"

enum class PlayerCostumeType : std::int32_t;

namespace ConfigData {
#include "model/config/rules/Consumables.def"

// --- Costumes
bool IsConsumableChangePlayerCostume(BlockType type);
BlockType GetPlayerCostumeBlockTypeByConsumableBlockType(BlockType consumable);
BlockType GetConsumableBlockTypeByPlayerCostumeBlockType(BlockType costume);
PlayerCostumeType GetPlayerCostumeTypeByBlockType(BlockType costume);
BlockType GetBlockTypeByPlayerCostumeType(PlayerCostumeType costume);
std::int32_t GetPlayerCostumeOnTime(PlayerCostumeType costume);  // seconds

// --- Orbs that change a world's looks; None, or value 0, for other items
bool IsConsumableChangeBackground(BlockType type);
bool IsConsumableChangeWeather(BlockType type);
bool IsConsumableChangeLighting(BlockType type);
LayerBackgroundType GetWorldBackgroundTypeByBlockType(BlockType type);
WeatherType GetWorldWeatherTypeByBlockType(BlockType type);
LightingType GetWorldLightingTypeByBlockType(BlockType type);
BlockType GetBlockTypeByWorldBackgroundType(LayerBackgroundType background);
BlockType GetBlockTypeByWorldWeatherType(WeatherType weather);
BlockType GetBlockTypeByWorldLightingType(LightingType lighting);

WorldType GetConsumableScrollWorldType(BlockType scroll);

// --- Treasures
BlockType GetKeyTypeForTreasureChest(BlockType chest);
std::int32_t GetOpenTreasureGemPrice(BlockType chest);  // without its key
std::int32_t GetTreasurePouchRewardAmount(BlockType pouch);

std::int32_t GetFertilizerTimeReductionInSeconds(BlockType fertilizer);

// --- Crystals that light up a mine: how far, and for how many seconds
float GetLightCrystalWorldLightingScaleValue(BlockType crystal);
float GetLightCrystalWorldLightingScaleTime(BlockType crystal);
}  // namespace ConfigData
