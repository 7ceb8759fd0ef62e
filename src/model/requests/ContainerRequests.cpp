#include "model/requests/ContainerRequests.h"

#include "model/requests/Message.h"

namespace {
Message About(const char* id, Vector2i mapPoint, const WorldItemBase& item) {
    return Message(id).Add(item).Add(mapPoint);
}
}  // namespace

void OutgoingMessages::SendGetInventoryDataMessage(InventoryKey item) { Message("CiD").Add(item).Queue(); }

// ---------------------------------------------------------------------- storages, mannequins, displays, gift boxes

void OutgoingMessages::SendAdjustStorageAndInventoryMessage(Vector2i mapPoint, const WorldItemBase& storage,
                                                            PlayerTool tool) {
    About("ASI", mapPoint, storage).Add(NetStrings::playerToolType, tool).Queue();
}
void OutgoingMessages::SendAdjustMannequinAndInventoryMessage(Vector2i mapPoint, const WorldItemBase& mannequin,
                                                              bool swap) {
    About("AMI", mapPoint, mannequin).Add("swap", swap).Queue();
}
void OutgoingMessages::SendAdjustDisplayStorageMessage(Vector2i mapPoint, const WorldItemBase& display) {
    About("ADI", mapPoint, display).Add(NetStrings::playerToolType, PlayerTool::WrenchTool).Queue();
}
void OutgoingMessages::SendModifyDisplayTextMessage(Vector2i mapPoint, const WorldItemBase& display) {
    About("ADM", mapPoint, display).Add(NetStrings::playerToolType, PlayerTool::WrenchTool).Queue();
}
void OutgoingMessages::SendAdjustGiftBoxTakeAmountMessage(Vector2i mapPoint, const WorldItemBase& giftBox,
                                                          PlayerTool tool) {
    About("SetTakeAmount", mapPoint, giftBox).Add(NetStrings::playerToolType, tool).Queue();
}
void OutgoingMessages::SendAdjustGiftBoxAndInventoryMessage(Vector2i mapPoint, const WorldItemBase& giftBox,
                                                            PlayerTool tool) {
    About("AGI", mapPoint, giftBox).Add(NetStrings::playerToolType, tool).Queue();
}
void OutgoingMessages::SendRequestItemFromGiftBoxMessage(Vector2i mapPoint) { Message("GGBI").Add(mapPoint).Queue(); }

// -------------------------------------------------------------------------------------------------- donation boxes

void OutgoingMessages::SendGetDonationBoxPlayerInfosMessage(Vector2i mapPoint, const WorldItemBase& box) {
    About("DInfos", mapPoint, box).Queue();
}
void OutgoingMessages::SendAddItemToDonationBox(Vector2i mapPoint, const WorldItemBase& box, InventoryKey item,
                                                int amount, const InventoryRecord& record) {
    About("AddDon", mapPoint, box).Add(item).Add(NetStrings::Amount, amount).Add(record).Queue();
}
void OutgoingMessages::SendTakeItemFromDonationBox(Vector2i mapPoint, const WorldItemBase& box, InventoryKey item,
                                                   int amount, int index) {
    About("TakeDon", mapPoint, box).Add(item).Add(NetStrings::Amount, amount).Add(NetStrings::IndexKey, index).Queue();
}
void OutgoingMessages::SendSetDonationBoxMinRarity(Vector2i mapPoint, const WorldItemBase& box) {
    About("SetMinR", mapPoint, box).Queue();
}

// ----------------------------------------------------------------------------------------------------- guest books

namespace {
void QueueEntry(const char* id, Vector2i mapPoint, const WorldItemBase& book, int index, const std::string& writer) {
    About(id, mapPoint, book).Add(NetStrings::IndexKey, index).Add("TuID", writer).Queue();
}
}  // namespace

void OutgoingMessages::SendGetGuestBookPlayerInfosMessage(Vector2i mapPoint, const WorldItemBase& book) {
    About("GBInfos", mapPoint, book).Queue();
}
void OutgoingMessages::SendAddGuestBookEntry(Vector2i mapPoint, const WorldItemBase& book, const std::string& entry) {
    if (!entry.empty()) About("AddGB", mapPoint, book).Add(NetStrings::message, entry).Queue();
}
void OutgoingMessages::SendRemoveGuestBookEntry(Vector2i mapPoint, const WorldItemBase& book, int index,
                                                const std::string& writer) {
    QueueEntry("RmGB", mapPoint, book, index, writer);
}
void OutgoingMessages::SendAcceptGuestBookEntry(Vector2i mapPoint, const WorldItemBase& book, int index,
                                                const std::string& writer) {
    QueueEntry("AcceptGB", mapPoint, book, index, writer);
}
void OutgoingMessages::SendRejectGuestBookEntry(Vector2i mapPoint, const WorldItemBase& book, int index,
                                                const std::string& writer) {
    QueueEntry("RejectGB", mapPoint, book, index, writer);
}
void OutgoingMessages::SendReportGuestBookEntry(Vector2i mapPoint, const WorldItemBase& book, int index,
                                                const std::string& writer) {
    QueueEntry("RpGB", mapPoint, book, index, writer);
}

// ------------------------------------------------------------------------------------------------------------ bank

void OutgoingMessages::SendGetBankItemsMessage(Vector2i bank) { Message("GBank").Add(bank).Queue(); }
void OutgoingMessages::SendGetBuyBankSlotsMessage(Vector2i bank, int slotCount) {
    Message("BBank").Add(NetStrings::Amount, slotCount).Add(bank).Queue();
}
void OutgoingMessages::SendAddItemToBankMessage(Vector2i bank, InventoryKey item, const InventoryRecord& record,
                                                int amount) {
    Message("ABank").Add(item).Add(record).Add(NetStrings::Amount, amount).Add(bank).Queue();
}
void OutgoingMessages::SendTakeItemsFromBankMessage(Vector2i bank, InventoryKey item, int amount, int slotIndex) {
    Message("TBank").Add(item).Add(NetStrings::Amount, amount).Add(NetStrings::IndexKey, slotIndex).Add(bank).Queue();
}
void OutgoingMessages::SendModifyBankItemsAmountMessage(Vector2i bank, InventoryKey item, int amount, int slotIndex) {
    Message("MBank").Add(item).Add(NetStrings::Amount, amount).Add(NetStrings::IndexKey, slotIndex).Add(bank).Queue();
}

// ------------------------------------------------------------------------------------------------- wells and swords

void OutgoingMessages::SendDonateRediDoresMessage(InventoryKey target, Vector2i mapPoint, int amount) {
    Message("DBC").Add(target).Add(NetStrings::RediDoreAmount, amount).Add(mapPoint).Queue();
}
void OutgoingMessages::SendPullSwordInStone(Vector2i mapPoint) { Message("PullSwordInStone").Add(mapPoint).Queue(); }
