#include "model/requests/SettingsRequests.h"

#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/Message.h"

void OutgoingMessages::SendCharacterCreatedMessage(Gender gender, int countryCode, int skinColorIndex) {
    Message("CharC")
        .Add(NetStrings::playerInfoGenderKey, gender)
        .Add(NetStrings::PlayerInfoCountryCodeKey, countryCode)
        .Add(NetStrings::SkinColorIndex, skinColorIndex)
        .Queue();
}
void OutgoingMessages::PlayerInfoUpdated(Gender gender, std::int16_t countryCode, int skinColor,
                                         int skinColorBeforeOverride) {
    Message("PiU")
        .Add(NetStrings::playerInfoGenderKey, gender)
        .Add(NetStrings::PlayerInfoCountryCodeKey, countryCode)
        .Add(NetStrings::SkinColorIndex, skinColor)
        .Add(NetStrings::SkinColorIndexBeforeOverride, skinColorBeforeOverride)
        .Queue();
}
void OutgoingMessages::SetShowLocation(bool show) { Message("SSL").Add(NetStrings::ShowLocationState, show).Queue(); }
void OutgoingMessages::SetShowOnlineStatus(bool show) {
    Message("SSO").Add(NetStrings::ShowOnlineStatusState, show).Queue();
}
void OutgoingMessages::SendTermsOptInMessage() { Message("TermsOpt").Add("BewF", true).Queue(); }
void OutgoingMessages::SendTermsOptOutMessage() { Message("TermsOpt").Add("BewF", false).Queue(); }
void OutgoingMessages::SendTutorialStateMessage(TutorialState state) {
    Message("TState").Add(NetStrings::tutorialState, state).Queue();
}
void OutgoingMessages::SendChangeCameraZoomLevelMessage(CameraZoomLevel cameraZoomLevel) {
    Message("cZL").Add(NetStrings::cameraZoomLevel, cameraZoomLevel).Queue();
}
void OutgoingMessages::SendChangeCameraZoomValueMessage(float zoomValue) {
    Message("cZva").Add(NetStrings::Amount, zoomValue).Queue();
}
void OutgoingMessages::UpdateBeltItem(InventoryKey latestSelected) {
    Message("BUp").Add(NetStrings::BeltItem, InventoryKey::InventoryKeyToInt(latestSelected)).Queue();
}

// ---------------------------------------------------------------------------------------------------------- faces

void OutgoingMessages::SendChangeDefaultFaceMessage(AnimationNames animation) {
    Message("CDf").Add(NetStrings::animationNames, animation).Queue();
}
void OutgoingMessages::SendShowFaceAnimationMessage(AnimationNames animation) {
    Message("SFA").Add(NetStrings::animationNames, animation).Queue();
}
void OutgoingMessages::BuyExpression(AnimationNames expression) {
    Message("BuyExpression").Add(NetStrings::animationNames, expression).Queue();
}
void OutgoingMessages::SendExpressionList() {
    Message("ELs").Add(NetStrings::ExpressionList, StaticPlayer::playerData->expressionSelectedList).Queue();
}

// -------------------------------------------------------------------------------------------------------- familiars

void OutgoingMessages::PlayFamiliarAnimation(FamiliarAnimationNames animation) {
    Message("PFamA").Add(NetStrings::familiarAnimationNames, animation).Queue();
}
void OutgoingMessages::SendFamiliarRename(InventoryKey familiar, const InventoryRecord& record,
                                          const std::string& newName) {
    Message("FamiliarRename").Add(familiar).Add(record).Add(NetStrings::RenameValue, newName).Queue();
}
void OutgoingMessages::SendFamiliarFeed(InventoryKey food, InventoryKey familiar, const InventoryRecord& record) {
    Message("FamiliarFeed")
        .Add(NetStrings::InventoryKeyPair, InventoryKey::GetInventoryKeysAsIntList({food, familiar}))
        .Add(record)
        .Queue();
}
