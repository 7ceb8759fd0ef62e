#include "model/player/InventoryItemBase.h"

#include <typeinfo>

#include "model/bson/SimpleBSON.h"
#include "model/player/RecordKind.h"

BSONObject InventoryItemBase::GetAsBSON() const {
    BSONObject document;
    document.Set("inventoryClass", std::string(NameOf(blockType)) + "InventoryData");
    document.Set("inventoryBlockType", blockType);
    BSONFields writing = BSONFields::Writing(document);
    const_cast<InventoryItemBase*>(this)->Fields(writing);  // writing changes nothing
    return document;
}

void InventoryItemBase::SetViaBSON(const BSONObject& document) {
    blockType = BlockType(document["inventoryBlockType"].int32Value());
    BSONFields reading = BSONFields::Reading(document);
    Fields(reading);
}

bool InventoryItemBase::operator==(const InventoryItemBase& other) const {
    return typeid(*this) == typeid(other) && SimpleBSON::Dump(GetAsBSON()) == SimpleBSON::Dump(other.GetAsBSON());
}

std::optional<BlockType> InventoryItemBase::GetBlockTypeViaClassNameInBSON(const BSONObject& document) {
    return KindOfRecord(document, "inventoryBlockType", "inventoryClass", std::string_view("InventoryData").size());
}
