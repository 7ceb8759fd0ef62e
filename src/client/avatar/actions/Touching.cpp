// Reactions to the tile that the avatar is in: doors open, water splashes, races start, seats are taken. Each happens
// once, when the avatar enters.
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "model/config/Avatar.h"
#include "model/config/Geometry.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Locks.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/player/PlayerData.h"
#include "model/requests/RunRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

void Player::CheckDoors(PlayerData& data) {
    const BlockType before = lastPlayerPositionDoorBlockType, now = currentPlayerPositionBlockType;
    const Vector2i from = std::exchange(lastPlayerDoorMapPoint, currentPlayerMapPoint);
    if (before == now && from == currentPlayerMapPoint) return;
    lastPlayerPositionDoorBlockType = now;
    WorldController* controller = ControllerHelper::worldController;
    if (!controller) return;
    // A door stays open until the last player has left it.
    if (ConfigData::IsAnyDoor(before) && !NetworkPlayers::IsAnyOtherPlayerInDoorPoint(from, data))
        controller->CheckDoorAnimationDeactivate(from, isLocalPlayer, &data);
    if (ConfigData::IsAnyDoor(now)) controller->CheckDoorAnimationActivate(currentPlayerMapPoint, isLocalPlayer, &data);
}

// Only for diving in from above and for coming up: walking into water makes no splash.
void Player::CheckWaterSplash() {
    const Vector2i from = std::exchange(lastPlayerWaterMapPoint, currentPlayerMapPoint);
    const BlockType now = currentPlayerPositionBlockWaterType;
    const BlockType before = std::exchange(lastPlayerPositionBlockWaterType, now);
    if (before == now || !SessionState::world) return;
    const bool wasWet = ConfigData::IsBlockWater(SessionState::world->GetBlockWaterType(from));
    const bool isWet = ConfigData::IsBlockWater(now);
    const bool dives = !wasWet && isWet && from.y > currentPlayerMapPoint.y;
    const bool emerges = wasWet && !isWet && from.y < currentPlayerMapPoint.y;
    if (!dives && !emerges) return;
    const float surface = (dives ? tileSize : -tileSize) / 2 - 0.01f;
    PlaySplashEffect(dives ? now : before, WorldController::ConvertMapPointToWorldPoint(currentPlayerMapPoint) +
                                               Vector2{-tileSize / 2, surface});
    PlaySound(dives ? SoundType::EnterWater : SoundType::ExitWater, dives ? now : before);
}

// --- Seats and hiding places: the avatar uses them after standing still for a second.

void Player::StartBlockInteractionCheck() {
    if (GetCurrentAnimation() != AnimationNames::Idle) cooldownCounterToActivateBlockInteraction = 0;
}

void Player::CheckBlockInteractionLocalPlayer() {
    constexpr float idleTime = 1;
    float& counter = cooldownCounterToActivateBlockInteraction;
    if (counter >= idleTime || GetCurrentAnimation() != AnimationNames::Idle || IsFishing() || velocity.x != 0 ||
        !myPlayerData || myPlayerData->playerCostumeType == PlayerCostumeType::Werewolf)
        return;
    counter += Clock::deltaTime;
    if (counter < idleTime) return;

    const BlockType here = currentPlayerPositionBlockType;
    if (ConfigData::CanSitDownToBlock(here) && ConfigData::CanSitDownWhenWearingShoes(Worn(AnimationHotSpots::Shoes))) {
        if (!ReservePlace()) return void(counter = 0);  // tries again until it is free
        DoSitAnimation();
        AnnounceReservedPlace();
    } else if (ConfigData::GetHidePlayerBlock(here)) {
        if (!ConfigData::IsBlockHidingPlace(here)) return DoInvisibleAnimation(true);
        if (!ReservePlace()) return void(counter = 0);  // tries again until it is free
        DoInvisibleAnimation(true);
        AnnounceReservedPlace();
    }
}

void Player::InteractionBlockDestroyed(Vector2i mapPoint) {
    if (mapPoint != currentPlayerMapPoint) return;
    isWaitingDeath = false;  // a deadly seat may have broken before the server knew that the avatar sat on it
    GetOutOfPose(ConfigData::resetAnimationBeforeIdle);
    if (GetCurrentAnimation() == ConfigData::resetAnimationBeforeIdle) PlayMainAnimation(AnimationNames::Idle);
}

// --- Platforms that give way

void Player::CheckOpenAfterTouchDelay() {
    if (ConfigData::IsBlockOpenAfterTouchDelay(currentPlayerPositionBelowBlockType))
        ControllerHelper::worldController->CheckOpenAfterTouchDelayAnimationActivate(currentPlayerBelowMapPoint,
                                                                                     Clock::deltaTime);
}

// --- Races and checkpoints

void Player::CheckStartAndFinish() {
    if (hasStartedRaceLocally) ShowRaceTime();
    const BlockType here = currentPlayerPositionBlockType;
    const Vector2i mapPoint = currentPlayerMapPoint;
    if (ConfigData::IsBlockStartPoint(here) && mapPoint != previousLocalPlayerMapPoint) {
        PlaySound(SoundType::ActivateBlock, here);
        if (ControllerHelper::notificationController)
            ControllerHelper::notificationController->MakeLargeNotification(
                NotificationType::RaceStart, mapPoint + ConfigData::startAndFinishNotificationOffset);
        OutgoingMessages::SendStartPoint(mapPoint);
        SetLocalRacingStatus(true);
    } else if (ConfigData::IsBlockFinishLine(here) && hasStartedRaceLocally && !isDead) {
        ControllerHelper::worldController->ActivateSpriteAnimation(mapPoint);
        PlaySound(SoundType::ActivateBlock, here);
        OutgoingMessages::SendFinishLine(mapPoint);
        SetLocalRacingStatus(false);
    }
}

void Player::ShowRaceTime() const {
    if (ControllerHelper::gameplayUI && RootUI::IsWorldOnTop())
        ControllerHelper::gameplayUI->UpdateRaceTimer((DateTime::UtcNow() - raceStartTime).TotalSeconds());
}

void Player::SetLocalRacingStatus(bool isRacing) {
    hasStartedRaceLocally = isRacing;
    raceStartTime = isRacing ? DateTime::UtcNow() : DateTime::MinValue();
    if (ControllerHelper::gameplayUI) ControllerHelper::gameplayUI->EnableRaceTimer(isRacing);
}

void Player::CheckCheckPoints() {
    World& world = *SessionState::world;
    const Vector2i mapPoint = currentPlayerMapPoint;
    if (isDead || !ConfigData::IsBlockCheckPoint(currentPlayerPositionBlockType) ||
        mapPoint == world.playerSpawnPoint || !myPlayerData ||
        !ConfigData::CanFactionUseBlock(currentPlayerPositionBlockType, myPlayerData->clanFaction))
        return;
    DeactivateCurrentCheckPointSpriteAnimation();
    PlaySound(SoundType::ActivateBlock, currentPlayerPositionBlockType);
    world.playerSpawnPoint = mapPoint;
    OutgoingMessages::SendCheckpoint(mapPoint);
    if (const WorldItem item = world.GetWorldItemData(mapPoint)) {
        item->SetAnimationOn();
        ControllerHelper::worldController->ActivateSpriteAnimation(mapPoint);
    }
}

void Player::DeactivateCurrentCheckPointSpriteAnimation() {
    const World& world = *SessionState::world;
    const BlockType block = world.GetBlockType(world.playerSpawnPoint);
    const WorldItem item = world.GetWorldItemData(world.playerSpawnPoint);
    if (!item || !ConfigData::IsBlockCheckPoint(block) || !ConfigData::ShouldDeactivateCheckPointAnimation(block))
        return;
    item->SetAnimationOff();
    ControllerHelper::worldController->DeactivateSpriteAnimation(world.playerSpawnPoint);
}
