#include "model/requests/ItemRequests.h"

#include "model/requests/Message.h"
#include "model/world/CollectableData.h"

// --------------------------------------------------------------------------------------------------- placed items

void OutgoingMessages::SendWorldItemUpdateMessage(Vector2i mapPoint, const WorldItemBase& item, PlayerTool tool) {
    Message("WIU").Add(item).Add(mapPoint).Add(NetStrings::playerToolType, tool).Queue();
}
void OutgoingMessages::TryToSecureWorldItemForEditing(Vector2i worldItemPosition) {
    Message("TTSWi").Add(worldItemPosition).Queue();
}
void OutgoingMessages::ReleaseWorldItem() { Message("RWI").Queue(); }

// ---------------------------------------------------------------------------------------------------- loose items

namespace {
BSONObject DroppedItem(InventoryKey key, std::int16_t amount, const InventoryRecord& record) {
    return CollectableData(key.blockType, amount, key.itemType, record).GetAsBSON();
}
}  // namespace

void OutgoingMessages::SendCollectCollectableMessage(int id) { Message("C").Add(CollectableData::idKey, id).Queue(); }
void OutgoingMessages::SendDropItemMessage(Vector2i mapPoint, InventoryKey inventoryKey, std::int16_t amount,
                                           const InventoryRecord& inventoryData) {
    Message("Di").Add(mapPoint).Add(NetStrings::droppedItem, DroppedItem(inventoryKey, amount, inventoryData)).Queue();
}
void OutgoingMessages::SendTrashItemMessage(InventoryKey inventoryKey, std::int16_t amount,
                                            const InventoryRecord& inventoryData) {
    Message("RIi").Add(NetStrings::droppedItem, DroppedItem(inventoryKey, amount, inventoryData)).Queue();
}

// ----------------------------------------------------------------------------------------------------------- portals

void OutgoingMessages::SendPlayerActivateOutPortal(Vector2i mapPoint) { Message("PAoP").Add(mapPoint).Queue(); }
void OutgoingMessages::SendPlayerActivateInPortal(Vector2i mapPoint) { Message("PAiP").Add(mapPoint).Queue(); }

// --------------------------------------------------------------------------------------------------- score boards

void OutgoingMessages::GetScoreBoardData() { Message("GSb").Queue(); }
void OutgoingMessages::SendWorldResetScoresMessage(Vector2i position) {
    Message("ResetScoreBoard").Add(position).Queue();
}
void OutgoingMessages::SendRemoveSingleScoreBoardScore(Vector2i position, const std::string& idToRemove) {
    Message("RemoveScoreBoardScore").Add("TID", idToRemove).Add(position).Queue();
}
void OutgoingMessages::SendWorldResetBattleScoresMessage(Vector2i position) {
    Message("ResetPvpScoreBoard").Add(position).Queue();
}
void OutgoingMessages::SendWorldResetFactionBattleScoresMessage(Vector2i position) {
    Message("ResetFactionPvpScoreBoard").Add(position).Queue();
}
