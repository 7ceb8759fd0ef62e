// Which way the avatar looks, and which tiles lie ahead.
#include "base/Turn.h"
#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/looks/AvatarBody.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/transport/SessionState.h"
#include "model/world/PositionConversions.h"
#include "model/world/World.h"

void Player::CheckIfShouldFlipPlayer(Vector2i mapPoint) {
    const bool isRight = WorldController::ConvertMapPointToWorldPoint(mapPoint).x > node->Position().x;
    isRight ? FlipToRight() : FlipToLeft();
    lastPlayerDirection = isRight ? Direction::Right : Direction::Left;
}

namespace {
void Mirror(Node* node, float sign) {
    if (!node) return;
    const Vector2 scale = node->LocalScale();
    node->SetLocalScale({sign * std::abs(scale.x), scale.y});
}
}  // namespace
void Player::FlipToRight() { Mirror(wrapperDirectionScale, 1); }
void Player::FlipToLeft() {
    const bool liesInBed = GetCurrentAnimation() == AnimationNames::SleepInBed;  // whose pillow is on the left
    Mirror(wrapperDirectionScale, liesInBed ? 1 : -1);
}

PlayerDirection Player::GetPlayerDirectionByWrapperDirectionScale() const {
    return !wrapperDirectionScale || wrapperDirectionScale->LocalScale().x > 0 ? Direction::Right : Direction::Left;
}

// From straight ahead: up to 180 degrees, negative below.
float Player::CountRotatingTopArmAngle(Vector2i mapPoint) const {
    const Vector2 shoulder = rotatingTopArm ? rotatingTopArm->Position().XY() : GetPlayerCenterPoint();
    const Vector2 way = WorldController::ConvertMapPointToWorldPoint(mapPoint) - shoulder;
    const float ahead = GetPlayerDirectionByWrapperDirectionScale() == Direction::Right ? way.x : -way.x;
    return AngleOf({ahead, way.y});
}

PlayerDirection Player::CountPupilsDirection(Vector2i mapPoint) const {
    const float angle = CountRotatingTopArmAngle(mapPoint);
    if (angle >= 70) return Direction::Up;
    if (angle >= 20) return Direction::UpRight;
    if (angle >= -20) return Direction::Right;
    return angle >= -70 ? Direction::DownRight : Direction::Down;
}

void Player::RotateTopArm(float angle) {
    rotatingTopArmAngle = angle;  // facing left mirrors it with the body
    if (rotatingTopArm) rotatingTopArm->SetRotation(angle);
}

void Player::SetDirectionWrapperPositionIfNeeded(AnimationHotSpots hotSpot, BlockType blockType) {
    if (hotSpot != ConfigData::GetPlayerIceSkatesHotSpot() || !wrapperDirectionScale) return;
    directionWrapperLocalPosition = {0, AvatarBody::LiftOf(blockType)};
    wrapperDirectionScale->SetLocalPosition(directionWrapperLocalPosition);
}

// The body bobs with some animations.
void Player::UpdateDirectionWrapperPositionAnimation(int index, float yOffset) {
    if (isPortalAnimationActive || !wrapperDirectionScale) return;
    Vector3 place = wrapperDirectionScale->LocalPosition();
    place.y = AvatarBody::BobOf(index) + yOffset;
    wrapperDirectionScale->SetLocalPosition(place);
}

Vector2i Player::GetNextUNSAFEPlayerPositionBasedOnLookDirection(int moreDistance) const {
    const int way = moreDistance + 1;
    return GetPlayerMapPoint() + Vector2i{lastPlayerDirection == Direction::Right ? way : -way, 0};
}

Vector2i Player::GetNextPlayerPositionBasedOnLookDirection(int moreDistance) const {
    const Vector2i ahead = GetNextUNSAFEPlayerPositionBasedOnLookDirection(moreDistance);
    const int width = SessionState::world ? SessionState::world->worldSizeX : 0;
    return lastPlayerDirection == Direction::Right ? Vector2i{std::min(ahead.x, width), ahead.y}
                                                   : Vector2i{std::max(ahead.x, 0), ahead.y};
}

Vector2 Player::GetPlayerCenterPoint() const {
    return node->Position().XY() + Vector2{0, CharacterController2D::bodySize.y / 2};
}

Vector2i Player::GetPlayerMapPoint() const {
    const Vector3 feet = node->Position();
    return PositionConversions::ConvertPlayersWorldPointToMapPoint(feet.x, feet.y);
}
Vector2i Player::GetPlayerMapPointForServer() const {
    const Vector3 feet = node->Position();
    return PositionConversions::ConvertPlayersWorldPointToMapPointFromFeet(feet.x, feet.y);
}
