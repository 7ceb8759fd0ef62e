#include "model/world/CollectableData.h"

#include "model/bson/BSONFields.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/InventoryKey.h"
#include "model/world/PositionConversions.h"

namespace {
void Fields(BSONFields& fields, CollectableData& data) {
    fields(CollectableData::idKey, data.id)("BlockType", data.blockType)("Amount", data.amount);
    fields("InventoryType", data.inventoryItemType);
    if (data.inventoryData && !fields.IsReading())
        fields.Document().Set("InventoryDataKey", data.inventoryData->GetAsBSON());
    fields("PosX", data.posX)("PosY", data.posY)("IsGem", data.isGem)("GemType", data.gemType);
}
}  // namespace

CollectableData::CollectableData(BlockType blockType, std::int16_t amount, InventoryItemType inventoryItemType,
                                 std::shared_ptr<InventoryItemBase> inventoryData)
    : blockType(blockType),
      inventoryItemType(inventoryItemType),
      inventoryData(std::move(inventoryData)),
      amount(amount) {}

CollectableData::CollectableData(const BSONObject& document) {
    BSONFields fields = BSONFields::Reading(document);
    Fields(fields, *this);
    const BSONValue* record = document.Find("InventoryDataKey");
    if (record && !record->isNone()) {
        inventoryData = InventoryDataFactory::SpawnDataClassForEnum(blockType);
        if (inventoryData) inventoryData->SetViaBSON(BSONObject(*record));
    }
    PlaceAt(posX, posY);
}

BSONObject CollectableData::GetAsBSON() const {
    BSONObject document;
    BSONFields fields = BSONFields::Writing(document);
    CollectableData copy = *this;
    Fields(fields, copy);
    return document;
}

void CollectableData::PlaceAt(float x, float y) {
    posX = x;
    posY = y;
    mapPoint = PositionConversions::ConvertCollectablePosToMapPoint(x, y);
}

InventoryKey CollectableData::GetInventoryKey() const { return {blockType, inventoryItemType}; }
