#include "model/world/RollDrops.h"

#include "base/Numbers.h"
#include "base/Random.h"
#include "model/config/blocks/BlockTable.h"

namespace {
int Roll(DropRange range) { return range.to == 0 ? 0 : Random::Range(range.from, range.to + 1); }
}  // namespace

int RollDrops::RollD100() { return Random::Range(0, 100); }

bool RollDrops::DoesTreeDropSeed(BlockType type) { return RollD100() < ConfigData::GetTreeDropSeedPercentage(type); }
int RollDrops::TreeDropsBlocks(BlockType type) { return Roll(ConfigData::GetTreeDropBlockRange(type)); }
int RollDrops::TreeDropsGems(BlockType type) { return Roll(ConfigData::GetTreeDropGemRange(type)); }

bool RollDrops::DoesTreeDropExtraBlock(BlockType type, float blockExtraDropMultiplier) {
    const int chance = ConfigData::GetTreeExtraDropChance(type);
    if (chance == 0) return false;
    return Random::Range(0, Truncated<int>(float(chance) * blockExtraDropMultiplier + 0.5f)) == 0;  // one in so many
}

int RollDrops::BlockDropsGems(BlockType type) {
    const DropRange range = ConfigData::GetBlockDropGemRange(type);
    return range.isPercentage ? RollD100() < range.to : Roll(range);
}
