/*
 * Holds the table of which parents breed which block, and works out how long a planted seed grows.
 * The table is one for the whole program: AddCrossBreeding fills it, Clear empties it, and lookups
 * scan it from the front. Availability is asked at each lookup, so the table may hold blocks that
 * aren't available yet.
 */
#include "world/model/Seeds.h"

#include "base/Numbers.h"
#include "config/blocks/BlockTable.h"

namespace {
struct CrossBreeding {
    BlockTuple parents;
    BlockType result;
};
std::vector<CrossBreeding> table;  // in the order of the blocks table

bool IsAvailable(BlockTuple parents) {
    return ConfigData::IsBlockAvailableYet(parents.first) && ConfigData::IsBlockAvailableYet(parents.second);
}
}  // namespace

void Seeds::Clear() { table.clear(); }

void Seeds::AddCrossBreeding(BlockTuple parents, BlockType result) {
    // Equal parents stand in the table once: adding them again replaces the result but keeps their
    // place.
    const auto same = std::ranges::find(table, parents, &CrossBreeding::parents);
    if (same != table.end())
        same->result = result;
    else
        table.push_back({parents, result});
}

BlockType Seeds::GetCrossBreedingResult(BlockTuple parents) {
    const auto found = std::ranges::find(table, parents, &CrossBreeding::parents);
    // A pair with an unavailable parent or result answers None, just like an unknown pair.
    const bool isKnown = found != table.end() && IsAvailable(parents) && ConfigData::IsBlockAvailableYet(found->result);
    return isKnown ? found->result : BlockType::None;
}

std::vector<BlockType> Seeds::GetCrossBreedsInto(BlockType parent) {
    std::vector<BlockType> results;
    for (const auto& [parents, result] : table) {
        if (parents.first != parent && parents.second != parent) continue;
        const auto ways = GetBlockTuple(result);
        if (ways && IsAvailable(*ways) && ConfigData::IsBlockAvailableYet(result) &&
            std::ranges::find(results, result) == results.end())
            results.push_back(result);
    }
    return results;
}

std::optional<BlockTuple> Seeds::GetBlockTuple(BlockType result) {
    // Several pairs may give the same result; the first one added is returned.
    const auto found = std::ranges::find(table, result, &CrossBreeding::result);
    return found == table.end() ? std::nullopt : std::optional(found->parents);
}

SeedData Seeds::GenerateSeedData(BlockType typeOfSeed, Vector2i position, DateTime currentTime,
                                 float blockExtraDropMultiplier, float treeGrowthTimeMultiplier, bool isMixed) {
    // The blocks table may name a time of its own.
    std::int32_t growth = ConfigData::GetGrowthTimeInSeconds(typeOfSeed);
    // A time equal to the default counts as not named, and the block's complexity decides instead.
    if (growth == ConfigData::GetDefaultGrowthTimeInSeconds())
        growth = SeedData::CalculateGrowthTimeInSeconds(ConfigData::GetBlockComplexity(typeOfSeed));
    // Adding 0.5 before truncating rounds to the nearest second: 25 * 0.5 = 12.5 becomes 13. A
    // multiplier of 1 skips the trip through float, which can't hold every large integer exactly.
    if (treeGrowthTimeMultiplier != 1)
        growth = Truncated<std::int32_t>(float(growth) * treeGrowthTimeMultiplier + 0.5f);
    return SeedData(typeOfSeed, position, currentTime, growth, blockExtraDropMultiplier, isMixed);
}
