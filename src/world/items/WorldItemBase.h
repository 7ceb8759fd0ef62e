// The state of one placed item. Every kind of item has a record; many kinds share a class, and `blockType` tells them
// apart. Records are written and read as documents, in worlds and in messages.
#pragma once
#include <memory>
#include <optional>

#include "base/Object.h"
#include "net/bson/BSONValue.h"
#include "world/model/BlockType.h"
#include "world/model/WorldEnums.h"

class WorldItemBase : public Object {
public:
    std::int32_t itemId = 0;
    BlockType blockType = BlockType::None;
    BlockDirection blockDirection = BlockDirection::None;
    bool isAnimationOn = false;
    bool useAnotherSprite = false;
    bool doDamageNow = false;

    void SetAnimationOn() { isAnimationOn = true; }
    void SetAnimationOff() { isAnimationOn = false; }

    BSONObject GetAsBSON() const;
    // Keys that are missing leave their fields as they are; only "itemId" and "blockType" must stand there.
    void SetViaBSON(const BSONObject& document);

    // The kind of a record's document, also of one that names only its class. Nothing when it names no kind.
    static std::optional<BlockType> GetBlockTypeViaClassNameInBSON(const BSONObject& document);

protected:
    // A class's own keys, in their fixed order.
    virtual void WriteOwnData(BSONObject&) const {}
    virtual void ReadOwnData(const BSONObject&) {}

    template <class T>
    static void ReadInto(T& field, const BSONObject& document, std::string_view key);
};

using WorldItem = std::shared_ptr<WorldItemBase>;  // registers and open screens keep replaced ones

// The item's data interface, or null: As<ISign>(item)->GetText().
template <class Interface>
Interface* As(const WorldItem& item) {
    return dynamic_cast<Interface*>(item.get());
}

template <class T>
void WorldItemBase::ReadInto(T& field, const BSONObject& document, std::string_view key) {
    const BSONValue* value = document.Find(key);
    if (!value) return;
    if constexpr (std::is_same_v<T, bool>)
        field = value->boolValue();
    else if constexpr (std::is_same_v<T, std::string>)
        field = value->stringValue();
    else if constexpr (std::is_same_v<T, DateTime>)
        field = value->dateTimeValue();
    else if constexpr (std::is_same_v<T, std::int64_t>)
        field = value->int64Value();
    else if constexpr (std::is_floating_point_v<T>)
        field = T(value->doubleValue());
    else
        field = T(value->int32Value());
}
