// Requests about the player: looks, settings, and the expressions of avatar and familiar.
#pragma once
#include <string>

#include "model/config/AvatarTypes.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

enum class CameraZoomLevel : std::int32_t;
enum class Gender : std::int32_t;
enum class TutorialState : std::int32_t;

namespace OutgoingMessages {
void SendCharacterCreatedMessage(Gender gender, int countryCode, int skinColorIndex);
void PlayerInfoUpdated(Gender gender, std::int16_t countryCode, int skinColor, int skinColorBeforeOverride);
void SetShowLocation(bool showLocation);
void SetShowOnlineStatus(bool showOnline);
void SendTermsOptInMessage();
void SendTermsOptOutMessage();
void SendTutorialStateMessage(TutorialState tutorialState);
void SendChangeCameraZoomLevelMessage(CameraZoomLevel cameraZoomLevel);
void SendChangeCameraZoomValueMessage(float zoomValue);
void UpdateBeltItem(InventoryKey latestSelected);

void SendChangeDefaultFaceMessage(AnimationNames animation);
void SendShowFaceAnimationMessage(AnimationNames animation);
void BuyExpression(AnimationNames expression);  // sent by PendingPurchases::BuyExpression
void SendExpressionList();                      // those that the player has chosen

void PlayFamiliarAnimation(FamiliarAnimationNames animation);
void SendFamiliarRename(InventoryKey familiar, const InventoryRecord& record, const std::string& newName);
void SendFamiliarFeed(InventoryKey food, InventoryKey familiar, const InventoryRecord& record);
}  // namespace OutgoingMessages
