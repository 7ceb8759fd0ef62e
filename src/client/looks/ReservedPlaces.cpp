// Who gets up from a seat, a bed or a coffin gives the place back.
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Seats.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

void Player::LeaveReservedPlace(AnimationNames animation, AnimationNames shown) {
    using enum AnimationNames;
    World* world = SessionState::world;
    const Vector2i place = reservedMapPointWhenBlocksNeedInput;
    const BlockType block = world ? world->GetBlockType(place) : BlockType::None;
    const bool lay = shown == SitInBath || shown == SleepInBed;
    if (animation == shown || (!lay && shown != Sit && shown != Invisible)) return;
    doBlocksNeedInputAfterReserved = false;
    WorldController* controller = ControllerHelper::worldController;
    if (!world || !controller) return;

    if (shown == Invisible) {
        if (!ConfigData::IsBlockHidingPlace(block)) return;
        const WorldItem item = world->GetWorldItemData(place);
        const auto* seat = As<IReservedPosition>(item);
        const WiringItem* wiring = world->GetWiringItemData(place);
        const bool isSwitchedOff = wiring && !wiring->inputs.empty() &&
                                   world->GetWiringOutputState(wiring->inputs.front()) == SignalState::OFF;
        if (seat && !seat->isClosed && !isSwitchedOff) controller->ActivateSpriteAnimation(place);
        FreeReservedPlace(place);
        playerPoisonedCooldown > 0 ? ActivatePoisonedParticleSystem() : DeactivatePoisonedParticleSystem();
    } else if (ConfigData::CanSitDownToBlock(block)) {
        if (lay || ConfigData::IsWhoopeeCushion(block)) controller->DeactivateSpriteAnimation(currentPlayerMapPoint);
        FreeReservedPlace(place);
    }
}

void Player::FreeReservedPlace(Vector2i mapPoint) {
    const WorldItem item = SessionState::world->GetWorldItemData(mapPoint);
    auto* seat = As<IReservedPosition>(item);
    if (!seat) return;
    seat->isPlayerIn = false;
    seat->playerId.clear();
    OutgoingMessages::SendReservedPositionUpdateMessage(mapPoint, *item);
    PlaySound(SoundType::GoOutFrom, currentPlayerPositionBlockType);
}
