// Makes the record of a held item. One table says which kinds have one, of which class.
#pragma once
#include "player/record/InventoryItemBase.h"

namespace InventoryDataFactory {
bool DoesEnumNeedDataClass(BlockType type);
InventoryRecord SpawnDataClassForEnum(BlockType type);  // null for a kind without a record
// A record read from a document; null when its kind has none. Throws when the document doesn't fit.
InventoryRecord SpawnFromBSON(const BSONObject& document);
}  // namespace InventoryDataFactory
