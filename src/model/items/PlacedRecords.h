// What is put up keeps what its record remembers: a trophy its winner, a pet its life. The inventory's record and the
// placed one name their fields alike.
#pragma once
#include "model/items/WorldItemBase.h"
#include "model/player/InventoryItemBase.h"

namespace PlacedRecords {
void PutUp(const WorldItem& placed, const InventoryRecord& held);
InventoryRecord TakenUp(const WorldItem& placed);  // null for a kind that has none
}  // namespace PlacedRecords
