#include "model/requests/PlacedItemRequests.h"

#include "model/requests/Message.h"
#include "model/requests/OutgoingMessages.h"

void OutgoingMessages::SendReservedPositionUpdateMessage(Vector2i mapPoint, const WorldItemBase& seat) {
    Message("RpUo").Add(seat).Add(mapPoint).Queue();
}
void OutgoingMessages::SendModifyBlockAnimationMessage(Vector2i mapPoint, bool isAnimationOn,
                                                       BlockDirection blockDirection) {
    Message("MeBA")
        .Add(mapPoint)
        .Add("BewF", isAnimationOn)
        .AddIf(blockDirection != BlockDirection::None, NetStrings::Direction, blockDirection)
        .Queue();
}
void OutgoingMessages::SendWalkByAnimationToBlockMessage(Vector2i mapPoint) { Message("WBiTB").Add(mapPoint).Queue(); }
void OutgoingMessages::SendUpdateTrophyMessage(Vector2i mapPoint) { Message("tUp").Add(mapPoint).Queue(); }
void OutgoingMessages::SendUpdateDiplomaMessage(Vector2i mapPoint, Achievement selectedAchievement) {
    Message("UpdateDip").Add(NetStrings::AchievementType, selectedAchievement).Add(mapPoint).Queue();
}
void OutgoingMessages::SendUpdateDeathCounterMessage(Vector2i mapPoint, int worldMaxDeathCount) {
    Message("UDc").Add("WDc", worldMaxDeathCount).Add(mapPoint).Queue();
}
void OutgoingMessages::SendGravityModifierMessage(Vector2i mapPoint, GravityMode gravityMode) {
    Message("GModifier").Add(mapPoint).Add("GMode", gravityMode).Queue();
}

// ---------------------------------------------------------------------------------------------------------- wires

void OutgoingMessages::SendWiringTriggerItemItemUpdateMessage(Vector2i mapPoint, const WorldItemBase& trigger,
                                                              bool isHighPriority) {
    AddWiringUpdate(Message("WiT").Add(trigger).Add(mapPoint).Document(), isHighPriority);
}
void OutgoingMessages::SendWiringConnectMessage(const std::vector<Vector2i>& fromAndToMapPoints) {
    Message("WiC").Add(fromAndToMapPoints).Queue();
}
void OutgoingMessages::SendWiringDisconnectMessage(const std::vector<Vector2i>& fromAndToMapPoints) {
    Message("WiD").Add(fromAndToMapPoints).Queue();
}
void OutgoingMessages::SendWiringTimerItemValueUpdateMessage(Vector2i mapPoint, double setting1, double setting2,
                                                             bool requiresTwoSettings) {
    Message("WirU")
        .Add(mapPoint)
        .Add(NetStrings::wiringSetting1, setting1)
        .AddIf(requiresTwoSettings, NetStrings::wiringSetting2, setting2)
        .Queue();
}

// ---------------------------------------------------------------------------------------------------------- locks

void OutgoingMessages::SendToggleAllBattleLocksMessage(const std::vector<std::int32_t>& itemIds) {
    Message("TABL").Add(NetStrings::ItemIdList, itemIds).Queue();
}
void OutgoingMessages::SendStartOrEndBattleByRightMessage(int itemId, bool battleOn) {
    Message("SEBbR").Add("IID", itemId).Add("BOn", battleOn).Queue();
}
void OutgoingMessages::UpgradeNoobLock(Vector2i mapPoint) { Message("UpgradeNoobLock").Add(mapPoint).Queue(); }
void OutgoingMessages::GetLockRightsPlayerDatas(Vector2i lockMapPoint, const std::vector<std::string>& userIds) {
    Message("GLRLPD").Add("GLRLPDU", userIds).Add(lockMapPoint).Queue();
}

// -------------------------------------------------------------------------------------------------------- portals

void OutgoingMessages::SendRequestActivateBluePortalMessage(Vector2i mapPoint) { Message("ABP").Add(mapPoint).Queue(); }
void OutgoingMessages::SendPortalPasswordChanged(Vector2i mapPoint, const std::string& newPassword) {
    Message("PortalPassChange").Add(mapPoint).Add(NetStrings::Password, newPassword).Queue();
}
void OutgoingMessages::SendPortalPasswordAttemptMessage(Vector2i mapPoint, const std::string& password) {
    Message("PPa").Add(mapPoint).Add(NetStrings::Password, password).Queue();
}
void OutgoingMessages::SendRiftEnteredMessage(Vector2i mapPoint) { Message("RiftReq").Add(mapPoint).Queue(); }
void OutgoingMessages::SendPortalCrypticEnteredMessage(Vector2i mapPoint) {
    Message("PortCryptR").Add(mapPoint).Queue();
}
