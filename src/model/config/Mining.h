// How mines are generated, by level.
#pragma once
#include <array>
#include <cstdint>

#include "model/world/BlockType.h"

namespace ConfigData {
inline constexpr int mineLevels = 5;
template <class T>
using PerLevel = std::array<T, mineLevels>;

// Shares of a mine's tiles, or of its rows and columns.
inline constexpr PerLevel<float> miningSoftRockPercentage{0.09f, 0.11f, 0.13f, 0.14f, 0.15f},
    miningMediumRockPercentage{0.07f, 0.09f, 0.10f, 0.12f, 0.14f},
    miningHardRockPercentage{0.05f, 0.07f, 0.09f, 0.11f, 0.13f},
    miningLavaPercentage{0.0015f, 0.0025f, 0.005f, 0.0075f, 0.01f},
    miningGemstoneBlocksPercentage{0.10f, 0.12f, 0.14f, 0.16f, 0.18f},
    miningCaveAreaPercentage{0.2f, 0.2f, 0.2f, 0.2f, 0.2f},
    miningEntrancePossibleRowsPercentageFromWorldSizeY{0.05f, 0.05f, 0.05f, 0.05f, 0.05f},
    miningExitPossibleRowsPercentageFromWorldSizeY{0.05f, 0.05f, 0.05f, 0.05f, 0.05f},
    miningBedrockMinPercentage{0.35f, 0.35f, 0.35f, 0.35f, 0.35f},
    miningBedrockChanceToStartAlive{0.4f, 0.4f, 0.4f, 0.4f, 0.4f};
// Sizes and counts.
inline constexpr PerLevel<std::int32_t> miningCaveMinSize{6, 6, 6, 6, 6}, miningCaveMaxSize{15, 15, 15, 15, 15},
    miningSoftRockMinSize{1, 1, 1, 1, 1}, miningMediumRockMinSize{1, 1, 1, 1, 1}, miningHardRockMinSize{1, 1, 1, 1, 1},
    miningLavaMinSize{1, 1, 1, 1, 1}, miningSoftRockMaxSize{10, 10, 10, 10, 10},
    miningMediumRockMaxSize{10, 10, 10, 10, 10}, miningHardRockMaxSize{10, 10, 10, 10, 10},
    miningLavaMaxSize{5, 5, 5, 5, 5}, miningLightCrystalsCount{50, 50, 50, 50, 50},
    miningEnemiesRockyHorrorCount{5, 7, 9, 11, 13}, miningEnemiesBatCount{8, 10, 12, 14, 16},
    miningEnemiesGassyCount{7, 9, 11, 13, 15}, miningEnemiesDeepMaggotCount{7, 9, 11, 13, 15},
    miningEntranceAndExitMinOffsetFromEdge{2, 2, 2, 2, 2}, miningBedrockNumberOfSteps{4, 4, 4, 4, 4},
    maxMiningPropDecorations{150, 150, 150, 150, 150};
inline constexpr std::int32_t miningMinEnemyDistanceFromEntrance = 10;

// What a cell holds while a mine is being made.
enum MiningFloodFill : std::int32_t {
    miningFloodFillEmpty,
    miningFloodFillBedrock,
    miningFloodFillBreakableStuff,
    miningFloodFillEntranceModule,
    miningFloodFillExitModule,
    miningFloodFillCave,
    miningFloodFillSoftRock,
    miningFloodFillMediumRock,
    miningFloodFillHardRock,
    miningFloodFillGemStone,
    miningFloodFillCrystalStuff,
    miningFloodFillLava,
    miningFloodFillEnemy,
    miningFloodFillPropDecoration
};

inline constexpr std::array<BlockType, 9> miningIngredientsList{
    BlockType::MiningIngredientBucket,      BlockType::MiningIngredientGoldTooth,  BlockType::MiningIngredientMatchBox,
    BlockType::MiningIngredientPocketWatch, BlockType::MiningIngredientRope,       BlockType::MiningIngredientRustyNail,
    BlockType::MiningIngredientShoe,        BlockType::MiningIngredientSilverCoin, BlockType::MiningIngredientTinCan};
inline constexpr auto miningPickaxeRepairItemBlockType = BlockType::ConsumableMiningPickaxeRepairKit;
inline constexpr std::int32_t miningPickaxeRepairItemRequiredAmount = 1;
// The consumable that opens a mine of the level; the first needs none.
inline constexpr PerLevel<BlockType> mineEntryRequirementItems{
    BlockType::None, BlockType::ConsumableMineKeyLevel2, BlockType::ConsumableMineKeyLevel3,
    BlockType::ConsumableMineKeyLevel4, BlockType::ConsumableMineKeyLevel5};
}  // namespace ConfigData
