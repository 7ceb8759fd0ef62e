// Kinds of fish, and how rods and clothes help to land them. The block types of a species are consecutive, from tiny to
// huge.
#pragma once
#include <span>

#include "model/config/rules/Minigames.h"

enum class FishingRodLevels : std::int32_t { None, Basic, Fine, Flawless, Superior };

namespace FishingData {
bool IsFish(FishTypes type);  // a species; ingredients and other finds aren't fish
FishTypes GetFishTypeByBlockType(BlockType caught);
FishSizes GetFishSizeByBlockType(BlockType fish);
BlockType GetFishBlockTypeBySpeciesAndSize(FishTypes species, FishSizes size);
FishTypes GetSpeciesForLure(BlockType lure);  // None: it attracts any species

FishingRodTypes GetFishingRodTypeByBlockType(BlockType rod);
FishingRodLevels GetFishingRodLevelByBlockType(BlockType rod);

// How fast the area that the player keeps over the fish can move, how wide it is, and how fast the fish tires.
struct RodFactors {
    float moveSpeed = 0, size = 0, reelingSpeed = 0;
};
RodFactors GetRodFactors(BlockType rod);

// The effects of an angler's clothes; each piece counts once.
struct GearFactors {
    float moveSpeed = 1, pullStrength = 1, runFrequency = 1, reelingSpeed = 1;
};
GearFactors GetGearFactors(std::span<const BlockType> worn);

inline constexpr float dragAmount = -0.125f;  // sent with every landed fish; the server refuses any other value
}  // namespace FishingData
