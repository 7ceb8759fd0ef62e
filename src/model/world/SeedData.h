// A planted seed: what grows on the tile, when it is ripe, and its harvest, which is drawn when the seed is planted.
#pragma once
#include "model/bson/BSONValue.h"
#include "model/world/BlockType.h"

struct SeedData {
    BlockType blockType = BlockType::None;
    DateTime growthEndTime;
    std::int32_t growthDurationInSeconds = 0;
    bool isAlreadyCrossBred = false;  // a mixed tree, which cannot be crossed again
    Vector2i position;
    std::int16_t harvestSeeds = 0, harvestBlocks = 0, harvestGems = 0, harvestExtraBlocks = 0;

    SeedData() = default;
    SeedData(BlockType blockType, Vector2i position, DateTime currentTime, std::int32_t growthDurationInSeconds,
             float blockExtraDropMultiplier, bool isMixed);
    explicit SeedData(const BSONObject& document);
    BSONObject GetAsBSON() const;

    DateTime GetLastPossibleCrossbreedTime() const;
    void ReduceGrowthTime(int seconds);

    static std::int32_t CalculateGrowthTimeInSeconds(int blockComplexity);
};
