// The order in which items are shown: by display group, rarity and name.
#pragma once
#include "model/player/InventoryKey.h"

struct CollectableData;

namespace InventoryOrder {
bool ComesBefore(InventoryKey a, InventoryKey b);
bool CollectableComesBefore(const CollectableData& a, const CollectableData& b);
bool BlockTypeComesBefore(BlockType a, BlockType b);  // by group and name alone
}  // namespace InventoryOrder
