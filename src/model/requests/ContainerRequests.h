// Requests that move items between the inventory and placed items. The container's record is sent as it is after the
// move.
#pragma once
#include <string>

#include "model/items/WorldItemBase.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

namespace OutgoingMessages {
void SendGetInventoryDataMessage(InventoryKey item);  // the record of an item that came without one

// --- Storages, mannequins, displays, gift boxes
void SendAdjustStorageAndInventoryMessage(Vector2i mapPoint, const WorldItemBase& storage, PlayerTool tool);
void SendAdjustMannequinAndInventoryMessage(Vector2i mapPoint, const WorldItemBase& mannequin, bool swap);
void SendAdjustDisplayStorageMessage(Vector2i mapPoint, const WorldItemBase& display);
void SendModifyDisplayTextMessage(Vector2i mapPoint, const WorldItemBase& display);
void SendAdjustGiftBoxTakeAmountMessage(Vector2i mapPoint, const WorldItemBase& giftBox, PlayerTool tool);
void SendAdjustGiftBoxAndInventoryMessage(Vector2i mapPoint, const WorldItemBase& giftBox, PlayerTool tool);
void SendRequestItemFromGiftBoxMessage(Vector2i mapPoint);

// --- Donation boxes
void SendGetDonationBoxPlayerInfosMessage(Vector2i mapPoint, const WorldItemBase& box);
void SendAddItemToDonationBox(Vector2i mapPoint, const WorldItemBase& box, InventoryKey item, int amount,
                              const InventoryRecord& record);
void SendTakeItemFromDonationBox(Vector2i mapPoint, const WorldItemBase& box, InventoryKey item, int amount, int index);
void SendSetDonationBoxMinRarity(Vector2i mapPoint, const WorldItemBase& box);

// --- Guest books. An entry is identified by its index and its writer.
void SendGetGuestBookPlayerInfosMessage(Vector2i mapPoint, const WorldItemBase& book);
void SendAddGuestBookEntry(Vector2i mapPoint, const WorldItemBase& book, const std::string& entry);
void SendRemoveGuestBookEntry(Vector2i mapPoint, const WorldItemBase& book, int index, const std::string& writer);
void SendAcceptGuestBookEntry(Vector2i mapPoint, const WorldItemBase& book, int index, const std::string& writer);
void SendRejectGuestBookEntry(Vector2i mapPoint, const WorldItemBase& book, int index, const std::string& writer);
void SendReportGuestBookEntry(Vector2i mapPoint, const WorldItemBase& book, int index, const std::string& writer);

// --- The player's bank
void SendGetBankItemsMessage(Vector2i bank);
void SendGetBuyBankSlotsMessage(Vector2i bank, int slotCount);
void SendAddItemToBankMessage(Vector2i bank, InventoryKey item, const InventoryRecord& record, int amount);
void SendTakeItemsFromBankMessage(Vector2i bank, InventoryKey item, int amount, int slotIndex);
void SendModifyBankItemsAmountMessage(Vector2i bank, InventoryKey item, int amount, int slotIndex);

// --- Wishing wells and the sword in the stone
void SendDonateRediDoresMessage(InventoryKey target, Vector2i mapPoint, int amount);
void SendPullSwordInStone(Vector2i mapPoint);
}  // namespace OutgoingMessages
