#include "model/data/Blueprints.h"

#include <algorithm>

#include "model/config/blocks/BlockTable.h"

Recipe Blueprint::AsRecipe() const {
    return {
        .upgradableBlockType = blockType, .resultBlockType = resultBlockType, .requiredIngredients = requiredShards};
}

std::vector<BlockType> Blueprints::GetBlueprintsBlockTypesByShard(BlockType shard) {
    std::vector<BlockType> types;
    for (const auto& [type, blueprint] : blueprints)
        if (std::any_of(blueprint.requiredShards.begin(), blueprint.requiredShards.end(),
                        [&](const RequiredIngredient& required) { return required.blockType == shard; }))
            types.push_back(type);
    return types;
}

void Blueprints::SortShardsByRarity() {
    shardRarityClasses.clear();
    for (int number = 0; number < int(BlockType::END_OF_THE_ENUM); number++) {
        const auto type = BlockType(number);
        if (ConfigData::GetBlockTypeInventoryItemType(type) == InventoryItemType::Shard)
            shardRarityClasses[ConfigData::GetShardRarity(type)].push_back(type);
    }
}
