// The pets that stand in worlds.
#pragma once
#include "base/Time.h"
#include "model/world/BlockSet.h"

namespace PetConfigData {
inline constexpr int petsMaxCountInWorld = 5;
inline constexpr BlockSet petBlocks{BlockType::PetDog, BlockType::PetCat, BlockType::PetSlime};

constexpr bool IsBlockPet(BlockType type) { return petBlocks.Contains(type); }

int GetExperienceLevel(double experience);  // 1 to 10; 0 below nothing
TimeSpan GetAdventureDuration(int level);   // that of the highest level for one that doesn't exist
inline constexpr TimeSpan adventureCooldown{8 * TimeSpan::ticksPerHour};
}  // namespace PetConfigData
