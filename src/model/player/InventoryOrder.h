// The order in which items are shown: by display group, rarity and name.
#pragma once
#include <vector>

#include "model/player/InventoryKey.h"

struct CollectableData;

namespace InventoryOrder {
void Sort(std::vector<InventoryKey>& items);
bool ComesBefore(InventoryKey a, InventoryKey b);  // for few: an item's place takes a while to find
bool CollectableComesBefore(const CollectableData& a, const CollectableData& b);
bool BlockTypeComesBefore(BlockType a, BlockType b);  // by group and name alone
}  // namespace InventoryOrder
