// What a held item remembers beyond its amount: a familiar's name and level, a trophy's winner, a pickaxe's wear. One
// record serves a whole stack. Records are shared, and replaced whole when the server sends a newer one.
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
    // Keys that are missing leave their fields as they are; only "inventoryBlockType" must stand there.
    void SetViaBSON(const BSONObject& document);
    bool operator==(const InventoryItemBase& other) const;  // the same kind with the same fields

    // The kind of a record's document, also of one that names only its class. Nothing when it names no kind.
    static std::optional<BlockType> GetBlockTypeViaClassNameInBSON(const BSONObject& document);

protected:
    virtual void Fields(BSONFields&) {}  // a class's own, in their fixed order
};

using InventoryRecord = std::shared_ptr<InventoryItemBase>;

// As<FamiliarInventoryData>(record)->level; null for a record of another class.
template <class Record>
Record* As(const InventoryRecord& record) {
    return dynamic_cast<Record*>(record.get());
}
