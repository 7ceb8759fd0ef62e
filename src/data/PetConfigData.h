// The pets that stand in worlds.
#pragma once
#include "world/model/BlockSet.h"

namespace PetConfigData {
inline constexpr int petsMaxCountInWorld = 5;
inline constexpr BlockSet petBlocks{BlockType::PetDog, BlockType::PetCat, BlockType::PetSlime};

constexpr bool IsBlockPet(BlockType type) { return petBlocks.Contains(type); }
}  // namespace PetConfigData
