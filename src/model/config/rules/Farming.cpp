#include "model/config/rules/Farming.h"

#include "model/config/blocks/BlockTable.h"
#include "model/player/PerkData.h"
#include "model/world/Seeds.h"

namespace {
struct Yield {
    double seedFromBlock, blockFromBlock, seedFromTree, blocksFromTree;

    explicit Yield(BlockType type)
        : seedFromBlock(ConfigData::GetBlockDropSeedPercentage(type) / 100.),
          blockFromBlock(ConfigData::GetBlockDropBlockPercentage(type) / 100.),
          seedFromTree(ConfigData::GetTreeDropSeedPercentage(type) / 100.),
          blocksFromTree((ConfigData::GetTreeDropBlockRangeMin(type) + ConfigData::GetTreeDropBlockRangeMax(type)) *
                         0.5) {}
};

bool IsFarmable(BlockType type, double blockDropMultiplier) {
    using enum InventoryItemType;
    const InventoryItemType itemType = ConfigData::GetBlockTypeInventoryItemType(type);
    if (itemType != Block && itemType != BlockBackground && itemType != BlockWater && itemType != Seed) return false;
    const Yield yield(type);
    if (yield.seedFromBlock == 0 && yield.blockFromBlock * blockDropMultiplier <= 1) return false;
    if (yield.seedFromTree == 0 && yield.blocksFromTree == 0) return false;
    return ConfigData::GetBlockFarmabilityWithBlockDropMultiplier(type, blockDropMultiplier) > 1;
}
}  // namespace

double ConfigData::GetBlockFarmability(BlockType type) { return GetBlockFarmabilityWithBlockDropMultiplier(type, 1); }

double ConfigData::GetBlockFarmabilityWithBlockDropMultiplier(BlockType type, double multiplier) {
    const Yield yield(type);
    const double b = yield.blockFromBlock * multiplier, t = yield.seedFromTree;
    return yield.blocksFromTree * yield.seedFromBlock * (1 + b + b * b) * (1 + t * (1 + t * (1 + t * (1 + t))));
}

bool ConfigData::IsBlockFarmable(BlockType type) { return IsFarmable(type, 1); }

bool ConfigData::IsBlockFarmableWithPerk(BlockType type, PerksType perk) {
    return IsFarmable(type, perk == PerksType::CarefulWreck ? 1 + double(PerkData::carefulWreck) : 1);
}

// A complexity given in the blocks table is kept. Otherwise it is the sum of both parents', where a kind that is its
// own ancestor counts as 0.
static std::int32_t ComplexityOf(BlockType type, std::vector<bool>& isKnown) {
    std::int32_t& complexity = ConfigData::blockComplexity.rows[std::size_t(type)];
    if (isKnown[std::size_t(type)]) return complexity;
    isKnown[std::size_t(type)] = true;
    if (complexity != ConfigData::blockComplexity.byDefault) return complexity;
    const auto parents = Seeds::GetBlockTuple(type);
    return complexity = parents ? ComplexityOf(parents->first, isKnown) + ComplexityOf(parents->second, isKnown) : 0;
}

void ConfigData::CountAllBlocksComplexity() {
    std::vector<bool> isKnown(std::size_t{blockTypeCount});
    for (int type = 0; type < blockTypeCount; type++) ComplexityOf(BlockType(type), isKnown);
}
