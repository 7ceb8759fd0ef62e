// The order in which items are shown: by display group, rarity and name.
#pragma once
#include <vector>

#include "model/player/InventoryKey.h"

struct CollectableData;

namespace InventoryOrder {
void Sort(std::vector<InventoryKey>& items);
bool ComesBefore(InventoryKey a, InventoryKey b);  // only for a few: it takes a while to find an item's place
bool CollectableComesBefore(const CollectableData& a, const CollectableData& b);
bool BlockTypeComesBefore(BlockType a, BlockType b);  // by group and name alone
}  // namespace InventoryOrder
