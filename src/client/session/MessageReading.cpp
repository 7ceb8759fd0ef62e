#include "client/session/MessageReading.h"

#include "base/Log.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/NetworkClient.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/NetStrings.h"
#include "model/world/MapPoints.h"
#include "model/world/World.h"

NetworkClient& MessageReading::Client() { return *ControllerHelper::networkClient; }
InventoryControl* MessageReading::Drawer() {
    return ControllerHelper::gameplayUI ? ControllerHelper::gameplayUI->GetInventoryControl() : nullptr;
}

void MessageReading::Notify(NotificationType type, Vector2i mapPoint, const std::vector<std::string>& parameters) {
    if (ControllerHelper::notificationController)
        ControllerHelper::notificationController->MakeNotification(type, mapPoint, parameters);
}
void MessageReading::Notify(NotificationType type) {
    if (const Player* avatar = LocalAvatar()) Notify(type, avatar->currentPlayerMapPoint);
}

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
    const Vector2i point{message[NetStrings::PosX].int32Value(), message[NetStrings::PosY].int32Value()};
    if (!CurrentWorld().IsMapPointInWorld(point)) throw BSONError("a map point lies outside the world");
    return point;
}
Vector2i MessageReading::MapPointOrStart(const BSONObject& message) {
    return ReadMapPoint(message) ? MapPoint(message) : CurrentWorld().playerStartPosition;
}

InventoryKey MessageReading::Item(const BSONObject& message, const char* key) {
    const InventoryKey item = InventoryKey::IntToInventoryKey(message[key].int32Value());
    if (!IsBlockType(int(item.blockType)) || item.itemType > InventoryItemType::BlockWiring)
        throw BSONError("there is no such item");
    return item;
}
InventoryRecord MessageReading::RecordIfAny(const BSONObject& message) {
    const BSONValue* record = message.Find(NetStrings::InventoryDataKey);
    return record ? InventoryDataFactory::ReadFrom(*record) : nullptr;
}

PlayerData* MessageReading::HandleOtherPlayerHitMessage(const BSONObject& message) {
    const auto target = ReadMapPoint(message);  // may be outside the world: the avatar only turns towards it
    return target ? NetworkPlayers::DoHitAnimation(Id(message), *target, Get(message, "RHTI", -1)) : nullptr;
}

std::vector<std::shared_ptr<PlayerData>> MessageReading::Records(const BSONObject& message, std::size_t count) {
    std::vector<std::shared_ptr<PlayerData>> records;
    for (std::size_t i = 0; i < count; i++) {
        const BSONValue* record = message.Find(NetStrings::friendPlayerDatas + std::to_string(i));
        if (!record) LogInfo("PLAYER DATAS NOT SENT CORRECTLY FROM SERVER");
        records.push_back(record ? std::make_shared<PlayerData>(record->binaryValue(), true) : nullptr);
    }
    return records;
}
