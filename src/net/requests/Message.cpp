/*
 * Turns game types into fields of a request's document, and hands the finished document to the
 * list of outgoing messages.
 */
#include "net/requests/Message.h"

#include "net/requests/OutgoingMessages.h"
#include "player/record/InventoryItemBase.h"
#include "player/record/InventoryKey.h"
#include "world/items/WorldItemBase.h"
#include "world/model/MapPoints.h"

Message& Message::Add(const std::vector<Vector2i>& mapPoints) {
    StoreMapPoints(mapPoints, document);
    return *this;
}
Message& Message::Add(const WorldItemBase& placedItem) {
    return Add(NetStrings::WorldItemBase, placedItem.GetAsBSON());
}
Message& Message::Add(InventoryKey item) {
    return Add(NetStrings::InventoryKey, ::InventoryKey::InventoryKeyToInt(item));
}
// An empty record adds no field at all, and the chain goes on with the message unchanged.
Message& Message::Add(const InventoryRecord& record) {
    return record ? Add(NetStrings::InventoryDataKey, record->GetAsBSON()) : *this;
}

void Message::Queue() const { OutgoingMessages::AddOneMessageToList(document); }
void Message::QueueUnlessThere() const { OutgoingMessages::AddIfDoesNotContain(document); }
