// What handlers read of nearly every message. Whatever is missing or impossible throws, and the message is dropped.
//     using namespace MessageReading;
#pragma once
#include <string>

#include "base/EnumNames.h"
#include "config/blocks/BlockTable.h"
#include "net/bson/BSONFields.h"
#include "player/avatar/LocalAvatar.h"
#include "player/record/InventoryItemBase.h"
#include "player/record/InventoryKey.h"

class PlayerData;

namespace MessageReading {
// --- Whom it is about, or who did it; empty when the server itself did
std::string Id(const BSONObject& message);
std::string IdIfAny(const BSONObject& message);
bool IsLocal(const std::string& id);

// --- Its fields
template <class T>
T Get(const BSONObject& message, const char* key, T otherwise) {
    BSONFields::Reading(message)(key, otherwise);
    return otherwise;
}
template <class E>
E Known(const BSONObject& message, const char* key) {  // of an enumeration that has no end marker
    const auto value = E(message[key].int32Value());
    if (NameOf(value).empty()) throw BSONError(std::string("unknown value of ") + key);
    return value;
}
template <class E>
E Checked(const BSONObject& message, const char* key, E end) {
    const int number = message[key].int32Value();
    if (number < 0 || number >= int(end)) throw BSONError(std::string("unknown value of ") + key);
    return E(number);
}
BlockType Block(const BSONObject& message, const char* key = "BlockType");
BlockType BlockIfAny(const BSONObject& message, const char* key);  // None without one

// --- Where it happens: always inside the world
Vector2i MapPoint(const BSONObject& message);
Vector2i MapPointOrStart(const BSONObject& message);  // where the world begins, without one

// --- An item as the inventory holds it, with its record when it has one
InventoryKey Item(const BSONObject& message, const char* key = "IK");
InventoryRecord RecordIfAny(const BSONObject& message);

// A player strikes: the swing of another's avatar, and the record of whoever it was. Null when nobody here did.
PlayerData* HandleOtherPlayerHitMessage(const BSONObject& message);
}  // namespace MessageReading
