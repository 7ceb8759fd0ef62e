// Makes the record of a held item. One table says which kinds have one, of which class.
#pragma once
#include "model/player/InventoryItemBase.h"

namespace InventoryDataFactory {
bool DoesEnumNeedDataClass(BlockType type);
InventoryRecord SpawnDataClassForEnum(BlockType type);  // null for a kind without a record
// A record read from a document; null when its kind has none. Throws when the document doesn't fit.
InventoryRecord SpawnFromBSON(const BSONObject& document);
InventoryRecord ReadFrom(const BSONValue& entry);  // null for an empty entry, too

// A record inside another record's document, where its key stands only when there is one.
void Field(BSONFields& fields, const char* key, InventoryRecord& record);
}  // namespace InventoryDataFactory
