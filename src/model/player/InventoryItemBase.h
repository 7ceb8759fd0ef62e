// The data of a held item beyond its amount: a familiar's name and level, a trophy's winner, a pickaxe's wear. A whole
// stack has one record. Records are shared, and replaced as a whole when the server sends a newer one.
#pragma once
#include <memory>
#include <optional>

#include "base/Object.h"
#include "model/bson/BSONFields.h"
#include "model/world/BlockType.h"

class InventoryItemBase : public Object {
public:
    BlockType blockType = BlockType::None;

    BSONObject GetAsBSON() const;
    // Missing keys leave their fields unchanged; only "inventoryBlockType" is required.
    void SetViaBSON(const BSONObject& document);
    bool operator==(const InventoryItemBase& other) const;  // the same kind with the same fields

    // The kind of item in a record's document, even if that only names the class. Nothing if it names neither.
    static std::optional<BlockType> GetBlockTypeViaClassNameInBSON(const BSONObject& document);

protected:
    virtual void Fields(BSONFields&) {}  // the class's own, in a fixed order
};

using InventoryRecord = std::shared_ptr<InventoryItemBase>;

// As<FamiliarInventoryData>(record)->level; null if the record has another class.
template <class Record>
Record* As(const InventoryRecord& record) {
    return dynamic_cast<Record*>(record.get());
}
