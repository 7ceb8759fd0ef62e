// The state of one placed item. Every kind of item has a record; many kinds share a class, and `blockType` tells them
// apart. Records are written and read as documents, in worlds and in messages. The classes stand beside this file by
// family, named as what other code asks an item for: As<IDoor>(item)->isLocked.
#pragma once
#include <memory>
#include <optional>

#include "base/Object.h"
#include "model/bson/BSONFields.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

class WorldItemBase : public Object {
public:
    std::int32_t itemId = 0;
    BlockType blockType = BlockType::None;
    BlockDirection blockDirection = BlockDirection::None;  // may be any number: documents set it
    bool isAnimationOn = false;
    bool useAnotherSprite = false;
    bool doDamageNow = false;

    void SetAnimationOn() { isAnimationOn = true; }
    void SetAnimationOff() { isAnimationOn = false; }
    // Whether there is something in it that its owner would lose.
    virtual bool GetIsSomethingIn() const { return false; }

    BSONObject GetAsBSON() const;
    // What is missing or unreadable leaves its field as it is; only "itemId" and "blockType" must stand there.
    void SetViaBSON(const BSONObject& document);

    // The kind of a record's document, also of one that names only its class. Nothing when it names no kind.
    static std::optional<BlockType> GetBlockTypeViaClassNameInBSON(const BSONObject& document);

protected:
    virtual void Fields(BSONFields&) {}  // a class's own, in their fixed order
};

using WorldItem = std::shared_ptr<WorldItemBase>;  // registers and open screens keep replaced ones

// The item as what it is asked for, or null.
template <class Record>
Record* As(const WorldItem& item) {
    return dynamic_cast<Record*>(item.get());
}
