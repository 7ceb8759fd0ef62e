// Creates the records of placed items. Records.def lists which kinds have one, of which class, and how it is made.
#pragma once
#include "model/items/WorldItemBase.h"

namespace DataFactory {
bool DoesEnumNeedDataClass(BlockType type);
WorldItem SpawnDataClassForEnum(BlockType type, std::int32_t itemId = 0);  // null for a kind without a record
// A record read from a document; null if its kind has none. Throws if the document doesn't fit.
WorldItem SpawnFromBSON(const BSONObject& document);
}  // namespace DataFactory
