#include "model/world/SeedData.h"

#include "model/bson/BSONFields.h"
#include "model/config/Times.h"
#include "model/transport/BrindleTime.h"
#include "model/world/RollDrops.h"

namespace {
constexpr int secondsOfAYear = 365 * 86400, secondsOfAHundredDays = 100 * 86400;

void Fields(BSONFields& fields, SeedData& seed) {
    fields("BlockType", seed.blockType)("GrowthDuration", seed.growthDurationInSeconds);
    fields("GrowthEndTime", seed.growthEndTime.ticks)("Mixed", seed.isAlreadyCrossBred);
    fields("HarvestSeeds", seed.harvestSeeds)("HarvestBlocks", seed.harvestBlocks);
    fields("HarvestGems", seed.harvestGems)("HarvestExtraBlocks", seed.harvestExtraBlocks);
    fields("x", seed.position.x)("y", seed.position.y);
}
}  // namespace

SeedData::SeedData(BlockType blockType, Vector2i position, DateTime currentTime, std::int32_t growthDurationInSeconds,
                   float blockExtraDropMultiplier, bool isMixed)
    : blockType(blockType),
      growthEndTime(currentTime.AddSeconds(growthDurationInSeconds)),
      growthDurationInSeconds(growthDurationInSeconds),
      isAlreadyCrossBred(isMixed),
      position(position),
      harvestSeeds(RollDrops::DoesTreeDropSeed(blockType)),
      harvestBlocks(std::int16_t(RollDrops::TreeDropsBlocks(blockType))),
      harvestGems(std::int16_t(RollDrops::TreeDropsGems(blockType))),
      harvestExtraBlocks(RollDrops::DoesTreeDropExtraBlock(blockType, blockExtraDropMultiplier)) {}

SeedData::SeedData(const BSONObject& document) {
    BSONFields fields = BSONFields::Reading(document);
    Fields(fields, *this);
    if (!IsBlockType(int(blockType)) || blockType == BlockType::None)
        throw BSONError("the seed has an unknown block type");
    growthEndTime = DateTime::FromTicks(growthEndTime.ticks);
}

BSONObject SeedData::GetAsBSON() const {
    BSONObject document;
    BSONFields fields = BSONFields::Writing(document);
    SeedData copy = *this;
    Fields(fields, copy);
    return document;
}

DateTime SeedData::GetLastPossibleCrossbreedTime() const {
    const int possible = ConfigData::crossbreedPossibilityTimeInSeconds;
    return possible >= growthDurationInSeconds ? growthEndTime
                                               : growthEndTime.AddSeconds(possible - growthDurationInSeconds);
}

void SeedData::ReduceGrowthTime(int seconds) {
    const DateTime now = BrindleTime::Get();
    growthEndTime = growthEndTime < now ? now : growthEndTime.AddSeconds(-seconds);
}

std::int32_t SeedData::CalculateGrowthTimeInSeconds(int blockComplexity) {
    if (blockComplexity < 1) return secondsOfAHundredDays;
    const double complexity = blockComplexity;
    const double seconds = blockComplexity <= 50
                               ? std::floor(std::pow(complexity, 3.2) + 30 * std::pow(complexity, 1.4))
                               : 8789 * complexity - 140257;
    return std::int32_t(std::clamp(seconds, 30.0, double(secondsOfAYear)));
}
