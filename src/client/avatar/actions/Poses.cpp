// Sitting, lying, bathing and hiding; reactions to blocks in passing; and items that leave the inventory.
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/view/FlyingBlocks.h"
#include "client/world/WorldController.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/player/PlayerData.h"
#include "model/requests/BlockRequests.h"
#include "model/requests/ItemRequests.h"
#include "model/requests/PlacedItemRequests.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

void Player::DoSitAnimation() {
    using enum BlockSortingLayerType;
    struct Pose {
        AnimationNames animation;
        BlockSortingLayerType layer;
        float xFacingLeft, xFacingRight;  // from the tile's middle
    };
    constexpr Pose bath{AnimationNames::SitInBath, PropsShadow, 0.02f, -0.02f};
    constexpr Pose bed{AnimationNames::SleepInBed, PropsWithAlpha, 0, 0};
    constexpr Pose seat{AnimationNames::Sit, CollectableGems, 0, 0.01f};

    const WorldItem item = SessionState::world->GetWorldItemData(currentPlayerMapPoint);
    const BlockType block = item ? item->blockType : currentPlayerPositionBlockType;
    const bool isBath = ConfigData::IsBlockSimilarThanBathTube(block), isBed = ConfigData::IsBlockSimilarThanBed(block);
    const Pose& pose = isBath ? bath : isBed ? bed : seat;
    MoveToMiddle(lastPlayerDirection == Direction::Left ? pose.xFacingLeft : pose.xFacingRight);
    PlayMainAnimation(pose.animation);
    SetPlayerSortingOrderName(pose.layer);
    const PlayerJumpMode back = ConfigData::GetPlayerJumpModeForBlock(GetBackBlockType());
    if (back == PlayerJumpMode::Double || back == PlayerJumpMode::Triple) DeactivateBackParticleSystem();
    if (isBath || isBed) {
        DeactivateNeckParticleSystem();
        DeactivatePotionEffect();
        DeactivatePoisonedParticleSystem();
    }
}

void Player::DoInvisibleAnimation(bool setPosition) {
    if (setPosition) MoveToMiddle(lastPlayerDirection == Direction::Right ? 0.01f : 0);
    PlayMainAnimation(AnimationNames::Invisible);
}

void Player::MoveToMiddle(float aside) {
    Vector3 place = node->Position();
    place.x = WorldController::ConvertMapPointToWorldPoint(currentPlayerMapPoint).x + aside;
    node->SetPosition(place);
}

// --- In passing

void Player::DoWalkByAnimationToBlock(Vector2i mapPoint) {
    const World& world = *SessionState::world;
    const WorldItem item = world.GetWorldItemData(mapPoint);
    if (item && !item->isAnimationOn && !world.IsBlockReviving(mapPoint) &&
        ConfigData::ShouldDoWalkByAnimationToBlock(world.GetBlockType(mapPoint)))
        OutgoingMessages::SendWalkByAnimationToBlockMessage(mapPoint);
}

void Player::DoWalkByAnimationToPlayer(Vector2i mapPoint) {
    const BlockType block = SessionState::world->GetBlockType(mapPoint);
    if (!ConfigData::ShouldDoWalkByAnimationToPlayer(block)) return;
    DoWalkByAnimationToPlayerFaceExpression(ConfigData::GetWalkByAnimationToPlayerFaceAnimation(block));
    OutgoingMessages::SendWalkByAnimationToPlayer(mapPoint);
}

void Player::DoWalkByAnimationToPlayerFaceExpression(AnimationNames animation) {
    SetFacialExpression(animation, 3);
    SetPupils();
}

// --- Out of the inventory

void Player::ThrowItem(BlockType item, SelectedTool tool, Vector2 target) {
    throwBlockTargetPosition = target;
    throwBlockBlockType = item;
    throwBlockSelectedTool = tool;
    const Vector2i mapPoint = WorldController::ConvertWorldPointToMapPoint(target);
    CheckIfShouldFlipPlayer(mapPoint);
    PlayMainAnimation(AnimationNames::ThrowBlock, target, CountRotatingTopArmAngle(mapPoint));
    SetPupilsDirection(CountPupilsDirection(mapPoint));
}

void Player::DoThrownMessage(Vector2i target, InventoryKey key) {
    PlaySound(SoundType::FishingStart);
    ThrownMessage::Fly(key.blockType, GetPlayerCenterPoint(), WorldController::ConvertMapPointToWorldPoint(target));
}

int Player::DropItems(InventoryKey key, std::int16_t amount) {
    const int owned = myPlayerData->GetCount(key);
    if (amount < 1 || owned < amount) return owned;
    ControllerHelper::worldController->DropStuffFromInventory(GetNextPlayerPositionBasedOnLookDirection(0), key, amount,
                                                              myPlayerData->GetInventoryData(key));
    return owned - amount;
}

int Player::TrashItems(InventoryKey key, std::int16_t amount) {
    const int owned = myPlayerData->GetCount(key);
    if (amount < 1 || owned < amount) return owned;
    OutgoingMessages::SendTrashItemMessage(key, amount, myPlayerData->GetInventoryData(key));
    return owned - amount;
}
