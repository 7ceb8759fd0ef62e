#include "model/requests/Message.h"

#include "model/items/WorldItemBase.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"
#include "model/requests/OutgoingMessages.h"
#include "model/world/MapPoints.h"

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
Message& Message::Add(const InventoryRecord& record) {
    return record ? Add(NetStrings::InventoryDataKey, record->GetAsBSON()) : *this;
}

void Message::Queue() const { OutgoingMessages::AddOneMessageToList(document); }
void Message::QueueUnlessThere() const { OutgoingMessages::AddIfDoesNotContain(document); }
