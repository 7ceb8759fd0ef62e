#include "net/client/MessageReading.h"

#include "net/transport/SessionState.h"
#include "player/avatar/Player.h"
#include "player/avatar/remote/NetworkPlayers.h"
#include "player/record/InventoryDataFactory.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "world/controller/WorldController.h"
#include "world/model/MapPoints.h"
#include "world/model/World.h"

std::string MessageReading::Id(const BSONObject& message) { return message["U"].stringValue(); }
std::string MessageReading::IdIfAny(const BSONObject& message) { return Get(message, "U", std::string()); }
bool MessageReading::IsLocal(const std::string& id) {
    return !id.empty() && StaticPlayer::playerData && StaticPlayer::playerData->playerId == id;
}
BlockType MessageReading::Block(const BSONObject& message, const char* key) {
    const int type = message[key].int32Value();
    if (!IsBlockType(type)) throw BSONError("there is no such block type");
    return BlockType(type);
}
BlockType MessageReading::BlockIfAny(const BSONObject& message, const char* key) {
    return message.ContainsKey(key) ? Block(message, key) : BlockType::None;
}

Vector2i MessageReading::MapPoint(const BSONObject& message) {
    const Vector2i point{message["x"].int32Value(), message["y"].int32Value()};
    if (!SessionState::world->IsMapPointInWorld(point)) throw BSONError("a map point lies outside the world");
    return point;
}
Vector2i MessageReading::MapPointOrStart(const BSONObject& message) {
    return ReadMapPoint(message) ? MapPoint(message) : SessionState::world->playerStartPosition;
}

InventoryKey MessageReading::Item(const BSONObject& message, const char* key) {
    const InventoryKey item = InventoryKey::IntToInventoryKey(message[key].int32Value());
    if (!IsBlockType(int(item.blockType)) || item.itemType > InventoryItemType::BlockWiring)
        throw BSONError("there is no such item");
    return item;
}
InventoryRecord MessageReading::RecordIfAny(const BSONObject& message) {
    const BSONValue* record = message.Find("IDK");
    return record ? InventoryDataFactory::ReadFrom(*record) : nullptr;
}

PlayerData* MessageReading::HandleOtherPlayerHitMessage(const BSONObject& message) {
    const auto target = ReadMapPoint(message);  // anywhere: the avatar only turns there
    return target ? NetworkPlayers::DoHitAnimation(Id(message), *target, Get(message, "RHTI", -1)) : nullptr;
}
