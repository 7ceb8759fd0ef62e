// Items that turn into others once the player holds enough shards; and the shards by rarity.
#pragma once
#include <map>
#include <vector>

#include "model/config/ItemTypes.h"
#include "model/data/Recipes.h"

struct Blueprint {
    BlockType blockType = BlockType::None, resultBlockType = BlockType::None;
    std::vector<RequiredIngredient> requiredShards;

    Recipe AsRecipe() const;  // the blueprint itself is turned into the new item
};

namespace Blueprints {
inline OrderedMap<BlockType, Blueprint> blueprints;
inline std::map<ShardRarity, std::vector<BlockType>> shardRarityClasses;

inline const Blueprint* GetBlueprint(BlockType blueprint) { return blueprints.Find(blueprint); }
std::vector<BlockType> GetBlueprintsBlockTypesByShard(BlockType shard);
void SortShardsByRarity();  // every shard of the blocks table
}  // namespace Blueprints
