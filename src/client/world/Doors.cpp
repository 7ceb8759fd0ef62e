// Blocks that stop an avatar only under some conditions: doors and hatches, battle barriers, vanishing blocks,
// platforms that give way. Colliders are only for the local avatar: every client decides for its own. Whether a door is
// seen to open for somebody else follows a more lenient rule, as not all of their rights are known here.
#include "model/items/Doors.h"

#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/avatar/remote/NetworkPlayers.h"
#include "client/session/ControllerHelper.h"
#include "client/view/TileView.h"
#include "client/world/WorldController.h"
#include "engine/physics/Physics.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/PlacedBlocks.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Locks.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/ItemRequests.h"
#include "model/world/World.h"

namespace {
bool GoesThroughAllDoors(const World& world, Vector2i door, const PlayerData& player) {
    return (player.IsPlayerCurrentlyAdmin() && player.adminWantsToGoThroughDoors) ||
           (player.IsPlayerCurrentlyMod() && player.modWantsToGoThroughDoors) ||
           world.DoesPlayerHaveRightToModifyItemData(door, &player);
}

bool IsLocked(const WorldItem& item) {
    const IDoor* door = As<IDoor>(item);
    return !door || door->isLocked;
}

// These depend on VIP time, which may run out at any moment, or on a level, which may be reached.
bool MayOpenOrShutByItself(const WorldItem& item) {
    return item && (ConfigData::IsVIPDoor(item->blockType) || As<IDoorLevelVIP>(item));
}
}  // namespace

// ------------------------------------------------------------------------------------------------------ who may pass

bool WorldController::DoesPlayerHaveRightToGoDoor(Vector2i mapPoint, const PlayerData* playerData) const {
    if (!playerData) return false;
    if (GoesThroughAllDoors(*world, mapPoint, *playerData)) return true;
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (!item || !ConfigData::IsAnyDoor(item->blockType)) return false;
    const BlockType type = item->blockType;
    if (ConfigData::IsVIPDoor(type)) return true;
    if (ConfigData::IsClanDoor(type)) return IDoorClan::CanPlayerPass(world->clanID, playerData->clanId);
    if (ConfigData::IsClanFactionDarkDoor(type)) return playerData->clanFaction == ClanFaction::Dark;
    if (ConfigData::IsClanFactionLightDoor(type)) return playerData->clanFaction == ClanFaction::Light;
    if (const auto* door = As<IDoorLevelVIP>(item))
        return door->CanPlayerPass(playerData->xpLevel, playerData->IsPlayerCurrentlyVIP());
    return !IsLocked(item);
}

bool WorldController::DoesPlayerHaveRightToGoDoorForCollider(Vector2i mapPoint) const {
    const PlayerData* player = StaticPlayer::playerData.Get();
    if (player && GoesThroughAllDoors(*world, mapPoint, *player)) return true;
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (!item || !ConfigData::IsAnyDoor(item->blockType)) return false;
    if (ConfigData::IsVIPDoor(item->blockType)) return player && player->IsPlayerCurrentlyVIP();
    if (As<IDoor>(item) && !ConfigData::IsClanFactionDarkDoor(item->blockType) &&
        !ConfigData::IsClanFactionLightDoor(item->blockType))
        return !IsLocked(item);
    return world->DoesPlayerHaveRightToAccessDoor(mapPoint, player);
}

// --------------------------------------------------------------------------------------------------------- colliders

void WorldController::CheckDoorCollider(Vector2i mapPoint) {
    const bool mayPass = DoesPlayerHaveRightToGoDoorForCollider(mapPoint);
    Physics::Tile(mapPoint).enabled = !mayPass;
    if (MayOpenOrShutByItself(world->GetWorldItemData(mapPoint)) && !doorChecks.contains(mapPoint))
        doorChecks[mapPoint] = StartRoutine(WatchDoor(mapPoint));
}

Routine WorldController::WatchDoor(Vector2i mapPoint) {
    while (MayOpenOrShutByItself(world->GetWorldItemData(mapPoint))) {
        co_await Wait::Seconds(1);
        if (MayOpenOrShutByItself(world->GetWorldItemData(mapPoint))) CheckDoorCollider(mapPoint);
    }
    doorChecks.erase(mapPoint);
}

bool WorldController::IsDoorColliderOn(Vector2i mapPoint) const {
    const TileCollider& collider = Physics::Tile(mapPoint);
    return ConfigData::IsAnyDoor(world->GetBlockType(mapPoint)) && collider.shape != TileCollider::Shape::None &&
           collider.enabled;
}

void WorldController::CheckDoorsWhenSomethingIsChanged() {
    world->ForEachWorldItem([this](Vector2i mapPoint, const WorldItem& item) {
        if (ConfigData::IsAnyDoor(item->blockType)) CheckDoorCollider(mapPoint);
    });
}

void WorldController::CheckDoorsByLock(Vector2i mapPoint) {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (const auto* lock = As<ILockSmall>(item))
        CheckDoorsByLockSmallDestroy(lock->lockMapPoints);
    else if (As<ILockWorld>(item))
        CheckDoorsWhenSomethingIsChanged();
}

void WorldController::CheckDoorsByLockSmallDestroy(const std::vector<Vector2i>& mapPoints) {
    for (const Vector2i mapPoint : mapPoints)
        if (ConfigData::IsAnyDoor(world->GetBlockType(mapPoint))) CheckDoorCollider(mapPoint);
}

void WorldController::ActivateCollider2D(Vector2i mapPoint) { Physics::Tile(mapPoint).enabled = true; }
void WorldController::DeactivateCollider2D(Vector2i mapPoint) { Physics::Tile(mapPoint).enabled = false; }

// A closed barrier is a wall, an open one is part of the scenery.
void WorldController::SetBarrier(Vector2i mapPoint, bool isOpen, bool playsOpening, bool playsClosing) {
    TileCollider& collider = Physics::Tile(mapPoint);
    if (collider.shape == TileCollider::Shape::None || collider.enabled == !isOpen) return;
    collider.enabled = !isOpen;
    if (collider.shape == TileCollider::Shape::Box)
        ControllerHelper::tileView->At(TilePart::Block, mapPoint).layer =
            isOpen ? BlockSortingLayerType::Props : BlockSortingLayerType::Block;
    if (isOpen ? playsOpening : playsClosing)
        PlayAt(mapPoint, isOpen ? SoundType::ActivateBlock : SoundType::DeactivateBlock, world->GetBlockType(mapPoint));
}

void WorldController::CheckBattleBarrierCollider(Vector2i mapPoint, bool playAudio) {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (const auto* barrier = As<IBattleBarrier>(item)) SetBarrier(mapPoint, barrier->isOpen, playAudio, playAudio);
}

void WorldController::CheckDisappearingBlockCollider(Vector2i mapPoint, bool playAudio) {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (const auto* block = As<IDisappearingBlock>(item)) SetBarrier(mapPoint, block->isOpen, playAudio, false);
}

// ------------------------------------------------------------------------------------------------------ what is seen

void WorldController::CheckDoorAnimationActivate(Vector2i mapPoint, bool isLocalPlayer, const PlayerData* playerData) {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (!item || !DoesPlayerHaveRightToGoDoor(mapPoint, playerData)) return;
    // The animation of a sliding door is on while it is closed.
    const bool isSliding = item->blockType == BlockType::ScifiDoor;
    if (item->isAnimationOn != isSliding) return;
    isSliding ? DeactivateSpriteAnimation(mapPoint) : ActivateSpriteAnimation(mapPoint);
    PlayAt(mapPoint, SoundType::ActivateBlock, item->blockType, isLocalPlayer);
}

void WorldController::CheckDoorAnimationDeactivate(Vector2i mapPoint, bool isLocalPlayer,
                                                   const PlayerData* playerData) {
    if (DoesPlayerHaveRightToGoDoor(mapPoint, playerData)) ShutDoor(mapPoint, isLocalPlayer);
}

void WorldController::ShutDoor(Vector2i mapPoint, bool isLocalPlayer) {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (!item) return;
    const bool isSliding = item->blockType == BlockType::ScifiDoor;
    if (item->isAnimationOn == isSliding) return;
    isSliding ? ActivateSpriteAnimation(mapPoint) : CloseDoor(mapPoint);
    PlayAt(mapPoint, SoundType::DeactivateBlock, item->blockType, isLocalPlayer);
}

void WorldController::CheckDoorAnimationDeactivateByWiring(Vector2i mapPoint) {
    const bool isInDoor = player && player->currentPlayerMapPoint == mapPoint;
    if (isInDoor && DoesPlayerHaveRightToGoDoor(mapPoint, StaticPlayer::playerData.Get())) return;
    if (!NetworkPlayers::IsAnyOtherPlayerWithRightsInDoorPoint(mapPoint)) ShutDoor(mapPoint, false);
}

// ----------------------------------------------------------------------------------------- platforms that give way

void WorldController::ResetOpenAfterTouchDelayTime(Vector2i mapPoint) {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (item && ConfigData::IsBlockOpenAfterTouchDelay(item->blockType))
        openAfterTouchDelays[mapPoint] = ConfigData::GetOpenAfterTouchDelayTime(item->blockType);
}

void WorldController::CheckOpenAfterTouchDelayAnimationActivate(Vector2i mapPoint, float deltaTime) {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (!item || world->IsWaitingForBlock(mapPoint) || (openAfterTouchDelays[mapPoint] -= deltaTime) > 0) return;
    ResetOpenAfterTouchDelayTime(mapPoint);
    if (item->isAnimationOn) return;
    ActivateSpriteAnimation(mapPoint);
    OutgoingMessages::SendWorldItemUpdateMessage(mapPoint, *item, ConfigData::GetToolUsableForBlock(item->blockType));
}

void WorldController::CheckOpenAfterTouchDelayAnimationDeactivate(Vector2i mapPoint) {
    const WorldItem item = world->GetWorldItemData(mapPoint);
    if (!item) return;
    ResetOpenAfterTouchDelayTime(mapPoint);
    ActivateCollider2D(mapPoint);
    CloseDoor(mapPoint);
    PlayAt(mapPoint, SoundType::DeactivateBlock, item->blockType);
}
