// The state of one placed item. Every kind of item has a record; many kinds share a class, and `blockType` tells them
// apart. Records are written and read as documents, in worlds and in messages. The classes are in the files next to
// this one, by family. Other code asks for the class that it needs: As<IDoor>(item)->isLocked.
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
    // Missing or unreadable values leave their fields unchanged; only "itemId" and "blockType" are required.
    void SetViaBSON(const BSONObject& document);

    // The kind of item in a record's document, even if that only names the class. Nothing if it names neither.
    static std::optional<BlockType> GetBlockTypeViaClassNameInBSON(const BSONObject& document);

protected:
    virtual void Fields(BSONFields&) {}  // the class's own, in a fixed order
};

using WorldItem = std::shared_ptr<WorldItemBase>;  // lists and open screens can keep replaced ones

// The item as the given class, or null if it is another one.
template <class Record>
Record* As(const WorldItem& item) {
    return dynamic_cast<Record*>(item.get());
}
