// Requests about placed items: their records, seats, wires, portals and locks. After a change the whole record is sent.
#pragma once
#include <string>
#include <vector>

#include "model/items/WorldItemBase.h"

enum class Achievement : std::int32_t;

namespace OutgoingMessages {
void SendReservedPositionUpdateMessage(Vector2i mapPoint, const WorldItemBase& seat);
void SendModifyBlockAnimationMessage(Vector2i mapPoint, bool isAnimationOn,
                                     BlockDirection blockDirection = BlockDirection::None);
void SendWalkByAnimationToBlockMessage(Vector2i mapPoint);
void SendUpdateTrophyMessage(Vector2i mapPoint);
void SendUpdateDiplomaMessage(Vector2i mapPoint, Achievement selectedAchievement);
void SendUpdateDeathCounterMessage(Vector2i mapPoint, int worldMaxDeathCount);
void SendGravityModifierMessage(Vector2i mapPoint, GravityMode gravityMode);

// --- Wires
void SendWiringTriggerItemItemUpdateMessage(Vector2i mapPoint, const WorldItemBase& trigger, bool isHighPriority);
void SendWiringConnectMessage(const std::vector<Vector2i>& fromAndToMapPoints);
void SendWiringDisconnectMessage(const std::vector<Vector2i>& fromAndToMapPoints);
void SendWiringTimerItemValueUpdateMessage(Vector2i mapPoint, double setting1, double setting2,
                                           bool requiresTwoSettings);

// --- Locks
void SendToggleAllBattleLocksMessage(const std::vector<std::int32_t>& itemIds);
void SendStartOrEndBattleByRightMessage(int itemId, bool battleOn);
void UpgradeNoobLock(Vector2i mapPoint);
void GetLockRightsPlayerDatas(Vector2i lockMapPoint, const std::vector<std::string>& userIds);

// --- Portals
void SendRequestActivateBluePortalMessage(Vector2i mapPoint);
void SendPortalPasswordChanged(Vector2i mapPoint, const std::string& newPassword);
void SendPortalPasswordAttemptMessage(Vector2i mapPoint, const std::string& password);
void SendRiftEnteredMessage(Vector2i mapPoint);
void SendPortalCrypticEnteredMessage(Vector2i mapPoint);
}  // namespace OutgoingMessages
