// Makes the record of a placed item. One table says which kinds have one, of which class, with which initial state.
#pragma once
#include "model/items/WorldItemBase.h"

namespace DataFactory {
bool DoesEnumNeedDataClass(BlockType type);
WorldItem SpawnDataClassForEnum(BlockType type, std::int32_t itemId = 0);  // null for a kind without a record
// A record read from a document; null when its kind has none. Throws when the document doesn't fit.
WorldItem SpawnFromBSON(const BSONObject& document);
}  // namespace DataFactory
