// What is left of a broken block.
#pragma once
#include "model/world/CollectableData.h"

struct ItemSlot;
class World;

struct Loot {
    std::vector<CollectableData> items;
    int gems = 0, experience = 0;
};
// Asked while the block still stands.
Loot LootOf(const World& world, Vector2i p, LayerType layer);
std::vector<CollectableData> SpilledFrom(const std::vector<ItemSlot>& contents);
