// Creates the records of held items. A table lists which kinds have one, and of which class.
#pragma once
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

namespace InventoryDataFactory {
bool DoesEnumNeedDataClass(BlockType type);
InventoryRecord SpawnDataClassForEnum(BlockType type);  // null for a kind without a record
InventoryRecord SpawnFor(InventoryKey item);            // null for seeds, too
// A record read from a document; null if its kind has none. Throws if the document doesn't fit.
InventoryRecord SpawnFromBSON(const BSONObject& document);
InventoryRecord ReadFrom(const BSONValue& entry);  // null for an empty entry, too

// A record inside another record's document, which only has the key if there is one.
void Field(BSONFields& fields, const char* key, InventoryRecord& record);
}  // namespace InventoryDataFactory
