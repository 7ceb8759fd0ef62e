// Items keep their data when they are placed or taken back: a trophy its winner, a pet its life. Records in the
// inventory and in the world use the same keys for this.
#pragma once
#include "model/items/WorldItemBase.h"
#include "model/player/InventoryItemBase.h"

namespace PlacedRecords {
void PutUp(const WorldItem& placed, const InventoryRecord& held);
InventoryRecord TakenUp(const WorldItem& placed);  // null for a kind that has none
}  // namespace PlacedRecords
