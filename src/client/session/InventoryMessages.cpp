// What the server keeps count of for the player: items, gems, byte coins, experience, statistics. It reports each
// change, and gets no answer. These messages are handled even outside a world, or the changes would be lost.
#include "base/Log.h"
#include "base/Numbers.h"
#include "client/avatar/NameTags.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/session/MessageReading.h"
#include "client/session/MessageTable.h"
#include "client/session/UnsentChanges.h"
#include "client/session/WornItemReset.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/ui/inventory/InventoryControl.h"
#include "features/containers/Containers.h"
#include "model/items/Containers.h"
#include "model/items/DataFactory.h"
#include "model/player/InventoryDataFactory.h"
#include "model/player/PickUpNotices.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ContainerRequests.h"
#include "model/requests/NetStrings.h"
#include "model/transport/SessionState.h"
#include "model/world/CollectableData.h"
#include "model/world/SpecialWorldData.h"
#include "model/world/World.h"

using namespace MessageReading;

namespace {
int Amount(const BSONObject& message) { return message[NetStrings::Amount].int32Value(); }

// ---------------------------------------------------------------------------------------------- the whole inventory

// The message only has the amounts. An item that the player gets back, such as a worn pickaxe, counts as new until the
// server sends its record.
void AskForRecords() {
    for (const auto& [key, amount] : Me().inventory.Slots()) {
        const bool hasRecord =
            key.itemType != InventoryItemType::Seed && InventoryDataFactory::DoesEnumNeedDataClass(key.blockType);
        if (!hasRecord || Me().GetInventoryData(key)) continue;
        Me().ReplaceInventoryItemBaseInInventory(key, InventoryDataFactory::SpawnDataClassForEnum(key.blockType));
        OutgoingMessages::SendGetInventoryDataMessage(key);
    }
}

void HandleSyncInventory(const BSONObject& message) {
    LogInfo("the server sent the whole inventory again");
    Me().InitInventoryFromBinary(message[NetStrings::InventoryKey].binaryValue());
    UnsentChanges::Repeat();
    AskForRecords();
    if (InventoryControl* drawer = Drawer()) drawer->ForceRefreshInventory();
}

// A container has changed together with the inventory. Its screen closes, as it would show items that are gone.
void HandleSyncInventoryAndItem(const BSONObject& message) {
    if (!message[NetStrings::InventoryKey].isNone()) HandleSyncInventory(message);
    if (!SessionState::world) return;
    CurrentWorld().WorldItemUpdate(message);
    RootUI* screens = ControllerHelper::rootUI;
    if (!screens) return;
    const bool wasOpen = screens->IsAnyStorageOpen();
    for (const Screen container : {Screen::ItemStorageUI, Screen::ItemGiftBoxUI, Screen::ItemDisplayBlockUI})
        screens->Close(container);
    if (wasOpen) Notify(NotificationType::Error, MapPoint(message));
}

// ------------------------------------------------------------------------------------------------------ single items

void HandleRemoveItemsFromInventory(const BSONObject& message) {
    const CollectableData item(message[NetStrings::removeItem].objectValue());
    const InventoryKey key = item.GetInventoryKey();
    const bool isWorn = key.itemType == InventoryItemType::WearableItem || key.itemType == InventoryItemType::Weapon;
    if (isWorn && item.amount >= Me().GetCount(key)) TakeOff(key);
    Me().RemoveItemsFromInventory(key, item.amount);
}

void HandleLostCollectable(const BSONObject& message) { Me().RemoveCollectable(CollectableData(message)); }
void HandleUseSeed(const BSONObject& message) {
    Me().RemoveItemsFromInventory({Block(message), InventoryItemType::Seed});
}
void HandleAddItem(const BSONObject& message) {
    Me().AddItemFromBSONBinary(message[NetStrings::adminAddItem].binaryValue());
}
void HandleRemoveItem(const BSONObject& message) {
    Me().RemoveItemFromBSONBinary(message[NetStrings::adminRemoveItem].binaryValue());
}

// The answer about an item that arrived without its record.
void HandleItemRecord(const BSONObject& message) {
    const InventoryKey key = Item(message);
    const InventoryRecord record = RecordIfAny(message), known = Me().GetInventoryData(key);
    if (record && known && Me().IsItemAvailable(key) && known->blockType == record->blockType)
        Me().UpdateInventoryData(key, record);
}

// A box gives each player one gift. After a lost connection, a run's gifts are reported a second time.
void TakeGift(const BSONObject& message, int boxId) {
    std::vector<std::int32_t>& opened = Me().giftBoxesAccessed;
    if (std::find(opened.begin(), opened.end(), boxId) != opened.end()) return;
    const InventoryKey key = Item(message);
    const InventoryRecord record = key.itemType == InventoryItemType::Seed ? nullptr : RecordIfAny(message);
    const int amount = record ? 1 : Get(message, NetStrings::Amount, 1);
    const bool isPast = Get(message, "Again", false);
    if (!isPast) Me().AddItemToInventory(key, amount, record);
    opened.push_back(boxId);
    const WorldItem box = SessionState::world ? SessionState::world->GetWorldItemData(MapPoint(message)) : nullptr;
    if (isPast && box) Containers::AdjustGiftBoxAfterUpdate(*box, MapPoint(message));  // it has been emptied
    if (Me().worldClientSpecialData)
        Me().worldClientSpecialData->EventGiftBoxAccessed(
            MapPoint(message), {key.blockType, Clamped<std::int16_t>(amount), key.itemType, record});
}

void RefuseGift(int boxId) {
    ItemGiftBoxUI::GotGetGiftBoxItemReply(boxId);
    const World* world = SessionState::world;
    const auto mapPoint = world ? world->GetWorldItemDataMapPoint(boxId) : std::nullopt;
    auto* box = mapPoint ? As<IGiftBox>(world->GetWorldItemData(*mapPoint)) : nullptr;
    if (!box) return;
    const auto noRoom = NoticeOf(Me().CanPlayerPick(box->item, box->GetTakeAmount()));
    Notify(box->GetIsSomethingIn() ? noRoom.value_or(NotificationType::ItemInUse) : NotificationType::GiftBoxEmpty,
           *mapPoint);
}

void HandleGiftBoxItem(const BSONObject& message) {
    if (!message.ContainsKey(NetStrings::InventoryKey)) {
        if (const BSONValue* box = message.Find(NetStrings::ItemIdList)) RefuseGift(box->int32Value());
        return;
    }
    const BSONValue* boxRecord = message.Find(NetStrings::WorldItemBase);
    const WorldItem box = boxRecord ? DataFactory::SpawnFromBSON(BSONObject(*boxRecord)) : nullptr;
    if (!box) return;
    ItemGiftBoxUI::GotGetGiftBoxItemReply(box->itemId);
    TakeGift(message, box->itemId);
}

// -------------------------------------------------------------------------------------------- currencies, experience

void HandleGiveGems(const BSONObject& message) { Me().AddGems(Amount(message)); }
void HandleRemoveGems(const BSONObject& message) { Me().UseGemsIfPossible(Amount(message)); }
void HandleGiveByteCoins(const BSONObject& message) { Me().AddRediDores(Amount(message)); }
void HandleRemoveByteCoins(const BSONObject& message) { Me().UseRediDoresIfPossible(Amount(message)); }
void HandleGiveExperience(const BSONObject& message) { Me().GiveExperience(Amount(message)); }

void HandleStatistics(const BSONObject& message) {
    Me().SetStatistics(StatisticsKey(message["SMt"].int32Value()), message["SMv"].int32Value());
}
void HandlePassiveEffects(const BSONObject& message) {
    Me().passiveEffects = message[NetStrings::PlayerPassiveEffectsKey].int32Value();
}

void HandleVIPEndTime(const BSONObject& message) {
    Me().SetVipEndTime(DateTime::FromTicks(message[NetStrings::Timestamp].int64Value()));
}
void HandleVIPBegins(const BSONObject& message) {
    if (ControllerHelper::playerNamesManager) ControllerHelper::playerNamesManager->SetVIPColorInName(Id(message));
}
void HandleOthersCardNumbers(const BSONObject& message) {
    if (PlayerData* other = NetworkPlayers::GetNetworkPlayerData(Id(message)))
        other->SetMultiplayerMinigameStatistics(message[NetStrings::multiplayerMiniGameStatistics].int32ListValue());
}

const MessageTable ENTRY{
    {"SInv", Needs::Nothing, HandleSyncInventory},
    {"SInvWib", Needs::Nothing, HandleSyncInventoryAndItem},
    {"RIi", Needs::Nothing, HandleRemoveItemsFromInventory},
    {"RbCC", Needs::Nothing, HandleLostCollectable},
    {"US", Needs::Nothing, HandleUseSeed},
    {"AG", Needs::Nothing, HandleAddItem},
    {"ARm", Needs::Nothing, HandleRemoveItem},
    {"CiD", Needs::Nothing, HandleItemRecord},
    {"GGBI", Needs::Nothing, HandleGiftBoxItem},
    {"GG", Needs::Nothing, HandleGiveGems},
    {"RG", Needs::Nothing, HandleRemoveGems},
    {"GBC", Needs::Nothing, HandleGiveByteCoins},
    {"RBC", Needs::Nothing, HandleRemoveByteCoins},
    {"XP", Needs::Nothing, HandleGiveExperience},
    {"SM", Needs::Nothing, HandleStatistics},
    {"pStatusUp", Needs::Nothing, HandlePassiveEffects},
    {"VIPET", Needs::Nothing, HandleVIPEndTime},
    {"VIPEndTimeChanged", Needs::World, HandleVIPBegins},
    {"OPMPs", Needs::World, HandleOthersCardNumbers},
};
}  // namespace
