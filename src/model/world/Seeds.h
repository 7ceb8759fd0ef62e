// Which two kinds of trees can be crossed, and into what. Filled when the blocks table is read.
#pragma once
#include <optional>
#include <vector>

#include "model/world/SeedData.h"

// Two parents; their order doesn't matter.
struct BlockTuple {
    BlockType first, second;

    constexpr BlockTuple(BlockType a, BlockType b) : first(a >= b ? a : b), second(a >= b ? b : a) {}
    constexpr bool operator==(const BlockTuple&) const = default;
};

namespace Seeds {
void Clear();
// A later pair's result replaces an earlier one of the same pair.
void AddCrossBreeding(BlockTuple parents, BlockType result);

// The functions below ignore kinds that aren't available yet.
BlockType GetCrossBreedingResult(BlockTuple parents);         // None if the pair doesn't breed
std::vector<BlockType> GetCrossBreedsInto(BlockType parent);  // in the table's order
std::optional<BlockTuple> GetBlockTuple(BlockType result);    // the first parents that give it, available or not

SeedData GenerateSeedData(BlockType typeOfSeed, Vector2i position, DateTime currentTime, float blockExtraDropMultiplier,
                          float treeGrowthTimeMultiplier, bool isMixed);
}  // namespace Seeds
