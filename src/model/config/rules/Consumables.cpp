#include "model/config/rules/Consumables.h"

#include "model/config/Pairings.h"
#include "model/config/rules/Pick.h"
#include "model/player/PlayerEnums.h"

using enum BlockType;

namespace {
template <class Pairs>
auto SecondOf(const Pairs& pairs, BlockType first) {
    for (const auto& pair : pairs)
        if (pair.first == first) return pair.second;
    return decltype(pairs[0].second)();
}
template <class Pairs, class Second>
BlockType FirstOf(const Pairs& pairs, Second second) {
    for (const auto& pair : pairs)
        if (pair.second == second) return pair.first;
    return None;
}
template <class Pairs>
bool IsFirst(const Pairs& pairs, BlockType type) {
    return std::any_of(std::begin(pairs), std::end(pairs), [&](const auto& pair) { return pair.first == type; });
}
}  // namespace

// --- Costumes

bool ConfigData::IsConsumableChangePlayerCostume(BlockType type) {
    return IsFirst(consumableBlockTypeToCostumeBlockTypePairings, type);
}
BlockType ConfigData::GetPlayerCostumeBlockTypeByConsumableBlockType(BlockType consumable) {
    return SecondOf(consumableBlockTypeToCostumeBlockTypePairings, consumable);
}
BlockType ConfigData::GetConsumableBlockTypeByPlayerCostumeBlockType(BlockType costume) {
    return FirstOf(consumableBlockTypeToCostumeBlockTypePairings, costume);
}
PlayerCostumeType ConfigData::GetPlayerCostumeTypeByBlockType(BlockType costume) {
    return costume == CostumeWerewolf ? PlayerCostumeType::Werewolf : PlayerCostumeType::None;
}
BlockType ConfigData::GetBlockTypeByPlayerCostumeType(PlayerCostumeType costume) {
    return costume == PlayerCostumeType::Werewolf ? CostumeWerewolf : None;
}
std::int32_t ConfigData::GetPlayerCostumeOnTime(PlayerCostumeType costume) {
    return costume == PlayerCostumeType::Werewolf ? 900 : 0;
}

// --- The looks of worlds

bool ConfigData::IsConsumableChangeBackground(BlockType type) {
    return IsFirst(blockTypeToBackgroundTypePairings, type);
}
bool ConfigData::IsConsumableChangeWeather(BlockType type) { return IsFirst(blockTypeToWeatherTypePairings, type); }
bool ConfigData::IsConsumableChangeLighting(BlockType type) { return IsFirst(blockTypeToLightingTypePairings, type); }
LayerBackgroundType ConfigData::GetWorldBackgroundTypeByBlockType(BlockType type) {
    return SecondOf(blockTypeToBackgroundTypePairings, type);
}
WeatherType ConfigData::GetWorldWeatherTypeByBlockType(BlockType type) {
    return SecondOf(blockTypeToWeatherTypePairings, type);
}
LightingType ConfigData::GetWorldLightingTypeByBlockType(BlockType type) {
    return SecondOf(blockTypeToLightingTypePairings, type);
}
BlockType ConfigData::GetBlockTypeByWorldBackgroundType(LayerBackgroundType background) {
    return FirstOf(blockTypeToBackgroundTypePairings, background);
}
BlockType ConfigData::GetBlockTypeByWorldWeatherType(WeatherType weather) {
    return FirstOf(blockTypeToWeatherTypePairings, weather);
}
BlockType ConfigData::GetBlockTypeByWorldLightingType(LightingType lighting) {
    return FirstOf(blockTypeToLightingTypePairings, lighting);
}

WorldType ConfigData::GetConsumableScrollWorldType(BlockType scroll) {
    return Pick(scroll,
                {{ConsumableRedScroll, WorldType::NetherWorld},
                 {ConsumableRedScrollLarge, WorldType::NetherWorld},
                 {ConsumableBloodScroll, WorldType::DeepNether}},
                WorldType::Default);
}

// --- Treasures

BlockType ConfigData::GetKeyTypeForTreasureChest(BlockType chest) {
    return Pick(chest,
                {{ConsumableTreasureChestBronze, ConsumableTreasureKeyBronze},
                 {ConsumableTreasureChestSilver, ConsumableTreasureKeySilver},
                 {ConsumableTreasureChestGolden, ConsumableTreasureKeyGolden}},
                None);
}
std::int32_t ConfigData::GetOpenTreasureGemPrice(BlockType chest) {
    return Pick(chest,
                {{ConsumableTreasureChestBronze, 1000},
                 {ConsumableTreasureChestSilver, 2500},
                 {ConsumableTreasureChestGolden, 10000}},
                0);
}
std::int32_t ConfigData::GetTreasurePouchRewardAmount(BlockType pouch) {
    return Pick(pouch,
                {{ConsumableGemPouchBronze, 200}, {ConsumableGemPouchSilver, 1000}, {ConsumableGemPouchGolden, 10000}},
                0);
}

std::int32_t ConfigData::GetFertilizerTimeReductionInSeconds(BlockType fertilizer) {
    return Pick(fertilizer, {{Fertilizer, 3600}, {FertilizerLarge, 36'000}, {PotionInstantGrowth, 36'000'000}}, 0);
}

float ConfigData::GetLightCrystalWorldLightingScaleValue(BlockType crystal) {
    return GetLightCrystalWorldLightingScaleTime(crystal) > 0 ? 1 : 0;
}
float ConfigData::GetLightCrystalWorldLightingScaleTime(BlockType crystal) {
    return Pick<float>(
        crystal, {{MiningLightCrystalSmall, 5}, {MiningLightCrystalMedium, 10}, {MiningLightCrystalLarge, 22.5f}}, 0);
}
