// Blocks and enemies that throw the avatar. A throw is stored as a direction and a height until ApplyBounces turns it
// into a velocity.
#include "base/Random.h"
#include "client/audio/SoundType.h"
#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/avatar/movement/Steps.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "model/config/Avatar.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/player/PlayerData.h"
#include "model/requests/PlacedItemRequests.h"

namespace {
float BounceForce(BlockType block) {
    return AtFrameRate(ConfigData::GetBlockBounceForce(block), ConfigData::GetBlockBounceForce60FPS(block));
}
void Animate(Vector2i mapPoint) {
    ControllerHelper::worldController->ActivateSpriteAnimation(mapPoint);
    OutgoingMessages::SendModifyBlockAnimationMessage(mapPoint, true);
}
Vector2 WayFrom(Vector2i mapPoint, Vector2 to) {
    return (to - WorldController::ConvertMapPointToWorldPoint(mapPoint)).Normalized();
}
}  // namespace

// A spring without a direction throws upward.
bool Player::IsSpringDirectionAgainstPlayer(Vector2i mapPoint, BlockDirection wanted) const {
    const WorldItem item = SessionState::world ? SessionState::world->GetWorldItemData(mapPoint) : nullptr;
    if (!item) return false;
    return item->blockDirection == wanted ||
           (item->blockDirection == BlockDirection::None && wanted == BlockDirection::Up);
}

void Player::DoSpringAnimation(BlockType blockType, Vector2i mapPoint) {
    if (ConfigData::IsBlockSpring(blockType)) Animate(mapPoint);
}

void Player::ActivateForcedDirectionBounce(BlockType blockType, float directionX, float directionY, float forceFactor) {
    bounceSphereFromBlock = {true, {directionX, directionY}, BounceForce(blockType) * forceFactor};
}

// Away from the bumper's middle, with a random deviation.
void Player::ActivatePinballTypeBounce(BlockType blockType, Vector2i mapPoint, float forceFactor) {
    constexpr float spread = ConfigData::pinballRandomizeValue;
    const Vector2 chance{Random::Range(-spread, spread), Random::Range(-spread, spread)};
    const Vector2 way = (WayFrom(mapPoint, GetPlayerCenterPoint()) + chance).Normalized();
    ActivateForcedDirectionBounce(blockType, way.x, way.y, forceFactor);
    Animate(mapPoint);
}

// Along the surface the avatar keeps its own speed.
void Player::ActivateElasticTypeBounce(BlockType blockType, Vector2i mapPoint, Direction side, float forceFactor) {
    if (side == Direction::Down && jumpButton) return;  // then it is an ordinary jump
    Vector2 way = WayFrom(mapPoint, GetPlayerCenterPoint());
    if (side == Direction::Up || side == Direction::Down)
        way.x = std::clamp(velocity.x, -ConfigData::elasticBounceMaxX, ConfigData::elasticBounceMaxX);
    else
        way.y = std::clamp(velocity.y, -ConfigData::elasticBounceMaxY, ConfigData::elasticBounceMaxY);
    ActivateForcedDirectionBounce(blockType, way.x, way.y, forceFactor);
}

void Player::ActivateBounceAudio(BlockType blockType) { TellAndPlaySound(SoundType::PlayerBounce, blockType); }

void Player::ActivateForcedDirectionBounceByAIEnemy(float directionX, float directionY, float height) {
    if (myPlayerData && myPlayerData->GetIsPerkActive(PerksType::Immovable)) return;
    bounceSphereFromAIEnemy = {true, {directionX, directionY}, height};
}

// --- Contacts

void Player::BounceOffGround() {
    const BlockType below = currentPlayerPositionBelowBlockType;
    const Vector2i point = currentPlayerBelowMapPoint;
    switch (GetGround()) {
        case Ground::Hot: {
            AskForHit(below, point);
            const float forward = velocity.x != 0 ? std::copysign(1.0f, velocity.x) : lastNormalizedHorizontalSpeed;
            ActivateForcedDirectionBounce(below, forward, 1, 1);
            StunUntilGrounded();
            break;
        }
        case Ground::Pinball:
            ActivatePinballTypeBounce(below, point, 1);
            ActivateBounceAudio(below);
            break;
        case Ground::Elastic:
            ActivateElasticTypeBounce(below, point, Direction::Down, 1);
            ActivateBounceAudio(below);
            break;
        default: break;
    }
    constexpr float sidewaysFactor = 4;
    const bool isRight = playerCharacterController2D->isRighted();
    if (!isRight && !playerCharacterController2D->isLefted()) return;
    const BlockType wall = isRight ? currentPlayerPositionRightBlockType : currentPlayerPositionLeftBlockType;
    const Vector2i wallPoint = isRight ? currentPlayerRightMapPoint : currentPlayerLeftMapPoint;
    const float away = isRight ? -1.0f : 1.0f;
    const BlockDirection towardAvatar = isRight ? BlockDirection::Left : BlockDirection::Right;
    if (ConfigData::IsBlockHot(wall)) {
        AskForHit(wall, wallPoint);
        ActivateForcedDirectionBounce(wall, away, 0, sidewaysFactor);
    } else if (ConfigData::IsBlockPinball(wall) || ConfigData::IsBlockElastic(wall) ||
               (ConfigData::IsBlockSpring(wall) && IsSpringDirectionAgainstPlayer(wallPoint, towardAvatar))) {
        ActivateForcedDirectionBounce(wall, away, 0, sidewaysFactor);
        ActivateBounceAudio(wall);
        DoSpringAnimation(wall, wallPoint);
    }
}

void Player::BounceOffCeilingAndWalls() {
    const CharacterController2D& body = *playerCharacterController2D;
    const float ceilingFactor = AtFrameRate(0.3f, 0.27f);
    const bool facesRight = GetPlayerDirectionByWrapperDirectionScale() == Direction::Right;
    const float onward = velocity.y < 0 ? -1.0f : 1.0f;
    if (body.isHeaded() && BounceOffInAir(currentPlayerPositionAboveBlockType, currentPlayerAboveMapPoint,
                                          Direction::Up, {facesRight ? 1.0f : -1.0f, -1}, ceilingFactor))
        return;
    if (body.isRighted())
        BounceOffInAir(currentPlayerPositionRightBlockType, currentPlayerRightMapPoint, Direction::Right, {-1, onward},
                       1);
    else if (body.isLefted())
        BounceOffInAir(currentPlayerPositionLeftBlockType, currentPlayerLeftMapPoint, Direction::Left, {1, onward}, 1);
}

bool Player::BounceOffInAir(BlockType block, Vector2i mapPoint, Direction side, Vector2 offHotBlock, float factor) {
    const BlockDirection towardAvatar = side == Direction::Up      ? BlockDirection::Down
                                        : side == Direction::Right ? BlockDirection::Left
                                                                   : BlockDirection::Right;
    if (ConfigData::IsBlockHot(block)) {
        AskForHit(block, mapPoint);
        ActivateForcedDirectionBounce(block, offHotBlock.x, offHotBlock.y, factor);
        return true;
    }
    if (ConfigData::IsBlockPinball(block)) {
        ActivatePinballTypeBounce(block, mapPoint, factor);
    } else if (ConfigData::IsBlockElastic(block)) {
        ActivateElasticTypeBounce(block, mapPoint, side, factor);
    } else if (ConfigData::IsBlockSpring(block) && IsSpringDirectionAgainstPlayer(mapPoint, towardAvatar)) {
        ActivateElasticTypeBounce(block, mapPoint, side, factor);
        DoSpringAnimation(block, mapPoint);
    } else {
        return false;
    }
    ActivateBounceAudio(block);
    return true;
}

void Player::AskForHit(BlockType block, Vector2i mapPoint) {
    hitFromBlockBlockType = block;
    hitFromBlockMapPoint = mapPoint;
}

void Player::ApplyBounces() {
    for (Throw* each : {&bounceSphereFromBlock, &bounceSphereFromAIEnemy}) {
        if (!std::exchange(each->waits, false)) continue;
        velocity = each->direction * SpeedToHeight(each->height, gravity);
        jumpHeight = 0;  // a held jump ends here
    }
}
