// An avatar that sits, lies or hides has the place for itself, and releases it when it gets up.
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Traps.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Seats.h"
#include "model/player/PlayerData.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

namespace {
void Reserve(Vector2i place, const std::string& playerId) {
    World& world = *SessionState::world;
    const WorldItem item = world.GetWorldItemData(place);
    const bool wasMoving = item->isAnimationOn;
    world.ReserveBlock(place, playerId);
    if (item->isAnimationOn == wasMoving) return;
    WorldController& controller = *ControllerHelper::worldController;
    item->isAnimationOn ? controller.ActivateSpriteAnimation(place) : controller.DeactivateSpriteAnimation(place);
}
}  // namespace

bool Player::ReservePlace() {
    const World& world = *SessionState::world;
    if (!world.IsReservedBlockFree(currentPlayerMapPoint)) return false;
    Reserve(currentPlayerMapPoint, myPlayerData->playerId);
    reservedMapPointWhenBlocksNeedInput = currentPlayerMapPoint;
    return true;
}

void Player::AnnounceReservedPlace() {
    const World& world = *SessionState::world;
    const BlockType block = currentPlayerPositionBlockType;
    doBlocksNeedInputAfterReserved = true;
    PlaySound(SoundType::GoInTo, block);
    if (ConfigData::IsBlockInstakillInReservedPosition(
            block, world.DoesPlayerHaveRightToModifyItemData(currentPlayerMapPoint, myPlayerData, true)))
        isWaitingDeath = true;
    OutgoingMessages::SendReservedPositionUpdateMessage(currentPlayerMapPoint,
                                                        *world.GetWorldItemData(currentPlayerMapPoint));
}

// Called when somebody else was there first.
void Player::CancelReservedPositionAnimation() {
    doBlocksNeedInputAfterReserved = isWaitingDeath = false;
    PlayMainAnimation(AnimationNames::Move);
    cooldownCounterToActivateBlockInteraction = 0;
}

void Player::LeaveReservedPlace(AnimationNames animation, AnimationNames shown) {
    using enum AnimationNames;
    const World* world = SessionState::world;
    const Vector2i place = reservedMapPointWhenBlocksNeedInput;
    const BlockType block = world ? world->GetBlockType(place) : BlockType::None;
    const bool hides = shown == Invisible;
    if (animation == shown || (!hides && shown != Sit && shown != SitInBath && shown != SleepInBed)) return;
    doBlocksNeedInputAfterReserved = false;
    if (!world || !ControllerHelper::worldController) return;
    if (hides ? !ConfigData::IsBlockHidingPlace(block) : !ConfigData::CanSitDownToBlock(block)) return;
    FreeReservedPlace(place);
    if (hides) playerPoisonedCooldown > 0 ? ActivatePoisonedParticleSystem() : DeactivatePoisonedParticleSystem();
}

void Player::FreeReservedPlace(Vector2i mapPoint) {
    const WorldItem item = SessionState::world->GetWorldItemData(mapPoint);
    if (!As<IReservedPosition>(item)) return;
    Reserve(mapPoint, "");
    OutgoingMessages::SendReservedPositionUpdateMessage(mapPoint, *item);
    PlaySound(SoundType::GoOutFrom, currentPlayerPositionBlockType);
}
