#include "model/items/PlacedRecords.h"

#include "model/player/InventoryDataFactory.h"

namespace {
// The first document with the other's values for all keys that both have. It keeps its own class and kind.
BSONObject Overlaid(const BSONObject& own, const BSONObject& other) {
    BSONObject result;
    for (const std::string& key : own.Keys()) {
        const BSONValue* value = key == "class" || key == "blockType" || key == "itemId" ? nullptr : other.Find(key);
        result.Set(key, value ? *value : own[key]);
    }
    return result;
}
}  // namespace

void PlacedRecords::PutUp(const WorldItem& placed, const InventoryRecord& held) {
    if (placed && held) placed->SetViaBSON(Overlaid(placed->GetAsBSON(), held->GetAsBSON()));
}

InventoryRecord PlacedRecords::TakenUp(const WorldItem& placed) {
    const InventoryRecord held = placed ? InventoryDataFactory::SpawnDataClassForEnum(placed->blockType) : nullptr;
    return held ? InventoryDataFactory::SpawnFromBSON(Overlaid(held->GetAsBSON(), placed->GetAsBSON())) : nullptr;
}
