#include "base/Numbers.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Consumables.h"
#include "model/config/rules/ItemKinds.h"
#include "model/transport/BrindleTime.h"
#include "model/world/Seeds.h"
#include "model/world/World.h"

void World::ForceSetPlantedSeed(Vector2i p, const SeedData& seed) {
    if (IsMapPointInWorld(p)) plantedSeeds[p] = std::make_unique<SeedData>(seed);
}

void World::RemovePlantedSeed(Vector2i p) {
    if (IsMapPointInWorld(p)) plantedSeeds[p].reset();
}

const SeedData* World::PutOrCrossbreedSeedTo(Vector2i p, BlockType seedOrFertilizer, float blockExtraDropMultiplier,
                                             float treeGrowthTimeMultiplier) {
    const SeedData* tree = GetSeedDataAt(p);
    const DateTime now = BrindleTime::Get();
    if (tree && tree->GetLastPossibleCrossbreedTime() < now) return nullptr;

    if (ConfigData::IsBlockFertilizer(seedOrFertilizer)) {
        if (!tree) return nullptr;
        SeedData fertilized = *tree;
        fertilized.ReduceGrowthTime(ConfigData::GetFertilizerTimeReductionInSeconds(seedOrFertilizer));
        ForceSetPlantedSeed(p, fertilized);
        return GetSeedDataAt(p);
    }
    BlockType type = seedOrFertilizer;
    if (tree)
        type = tree->isAlreadyCrossBred ? BlockType::None : Seeds::GetCrossBreedingResult({tree->blockType, type});
    if (type == BlockType::None) return nullptr;
    ForceSetPlantedSeed(
        p, Seeds::GenerateSeedData(type, p, now, blockExtraDropMultiplier, treeGrowthTimeMultiplier, tree != nullptr));
    return GetSeedDataAt(p);
}

SeedData Seeds::GenerateSeedData(BlockType typeOfSeed, Vector2i position, DateTime currentTime,
                                 float blockExtraDropMultiplier, float treeGrowthTimeMultiplier, bool isMixed) {
    // The blocks table may have a growth time for it.
    std::int32_t growth = ConfigData::GetGrowthTimeInSeconds(typeOfSeed);
    if (growth == ConfigData::GetDefaultGrowthTimeInSeconds())
        growth = SeedData::CalculateGrowthTimeInSeconds(ConfigData::GetBlockComplexity(typeOfSeed));
    if (treeGrowthTimeMultiplier != 1)
        growth = Truncated<std::int32_t>(float(growth) * treeGrowthTimeMultiplier + 0.5f);
    return SeedData(typeOfSeed, position, currentTime, growth, blockExtraDropMultiplier, isMixed);
}
