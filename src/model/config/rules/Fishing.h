// What fish are, and what rods and clothes do in the fight with one. The block types of a species stand together, from
// the tiniest to the hugest.
#pragma once
#include <span>

#include "model/config/rules/Minigames.h"

enum class FishingRodLevels : std::int32_t { None, Basic, Fine, Flawless, Superior };

namespace FishingData {
bool IsFish(FishTypes type);  // a species; ingredients and other finds are none
FishTypes GetFishTypeByBlockType(BlockType caught);
FishSizes GetFishSizeByBlockType(BlockType fish);
BlockType GetFishBlockTypeBySpeciesAndSize(FishTypes species, FishSizes size);
FishTypes GetSpeciesForLure(BlockType lure);  // None: any of them bites

FishingRodTypes GetFishingRodTypeByBlockType(BlockType rod);
FishingRodLevels GetFishingRodLevelByBlockType(BlockType rod);

// How a rod moves the area that the player holds over the fish, how wide that is, and how fast it tires the fish out.
struct RodFactors {
    float moveSpeed = 0, size = 0, reelingSpeed = 0;
};
RodFactors GetRodFactors(BlockType rod);

// What a fisher's clothes do; each piece counts once.
struct GearFactors {
    float moveSpeed = 1, pullStrength = 1, runFrequency = 1, reelingSpeed = 1;
};
GearFactors GetGearFactors(std::span<const BlockType> worn);

inline constexpr float dragAmount = -0.125f;  // ends a landing's report; who sends another one has no true fight
}  // namespace FishingData
