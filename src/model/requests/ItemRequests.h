// Requests about records of placed items, loose items, portals and score boards.
#pragma once
#include <string>

#include "model/items/WorldItemBase.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

namespace OutgoingMessages {
// --- Placed items: the whole record after a change, and reserving one that other players could edit at the same time
void SendWorldItemUpdateMessage(Vector2i mapPoint, const WorldItemBase& item, PlayerTool tool);
void TryToSecureWorldItemForEditing(Vector2i worldItemPosition);
void ReleaseWorldItem();

// --- Loose items
void SendCollectCollectableMessage(int id);
void SendDropItemMessage(Vector2i mapPoint, InventoryKey inventoryKey, std::int16_t amount,
                         const InventoryRecord& inventoryData = nullptr);
void SendTrashItemMessage(InventoryKey inventoryKey, std::int16_t amount,
                          const InventoryRecord& inventoryData = nullptr);

// --- The avatar stepped into a portal, or out of one
void SendPlayerActivateOutPortal(Vector2i mapPoint);
void SendPlayerActivateInPortal(Vector2i mapPoint);

// --- Score boards
void GetScoreBoardData();
void SendWorldResetScoresMessage(Vector2i scoreBoardPosition);
void SendRemoveSingleScoreBoardScore(Vector2i scoreBoardPosition, const std::string& idToRemove);
void SendWorldResetBattleScoresMessage(Vector2i scoreBoardPosition);
void SendWorldResetFactionBattleScoresMessage(Vector2i scoreBoardPosition);
}  // namespace OutgoingMessages
