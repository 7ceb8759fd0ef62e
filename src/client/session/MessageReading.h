// What nearly every handler needs: the message's fields, and whom it changes. Missing or impossible values throw, and
// the message is dropped.
//     using namespace MessageReading;
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "base/EnumNames.h"
#include "client/avatar/LocalAvatar.h"
#include "client/session/Here.h"
#include "model/bson/BSONFields.h"
#include "model/config/blocks/BlockTable.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

class InventoryControl;
class NetworkClient;
class PlayerData;
enum class NotificationType : std::int32_t;

namespace MessageReading {
// --- Whom it changes
using namespace Here;  // the world only with Needs::World, or after checking SessionState::world
NetworkClient& Client();
InventoryControl* Drawer();  // null without a heads-up display

// A short text over a tile, or over the local avatar. Nothing without a display.
void Notify(NotificationType type, Vector2i mapPoint, const std::vector<std::string>& parameters = {});
void Notify(NotificationType type);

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
Vector2i MapPointOrStart(const BSONObject& message);  // by default, where players enter the world

// --- An item as the inventory holds it, with its record when it has one
InventoryKey Item(const BSONObject& message, const char* key = "IK");
InventoryRecord RecordIfAny(const BSONObject& message);

// --- Other players' records, in the order of their ids; null where one is missing
std::vector<std::shared_ptr<PlayerData>> Records(const BSONObject& message, std::size_t count);

// A hit by another player: swings that avatar's tool, and returns the player's record. Null if nobody here did it.
PlayerData* HandleOtherPlayerHitMessage(const BSONObject& message);
}  // namespace MessageReading
