// Moves another player's avatar. Positions arrive with every batch of messages, some ten times a second; in between,
// the avatar walks towards the last one as fast as the blocks allow, falls by gravity, and climbs at the measured
// speed. If no new position arrives for a while, it is put at the last one.
#include <numeric>

#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/avatar/movement/Steps.h"
#include "client/avatar/remote/SimpleRemoteInterpolation.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/Layers.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/PlacedItemRights.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WornItems.h"
#include "model/player/PlayerData.h"
#include "model/world/PositionConversions.h"

namespace {
constexpr float nearEnough = 0.01f;  // in height
}

void SimpleRemoteInterpolation::Init() {
    if (player) return;
    player = node->GetComponent<Player>();
    controller = node->GetComponent<CharacterController2D>();
    controller->platformMask = 1u << Layers::Block | 1u << Layers::BlockOneWay;
    wantedPosition = node->Position().XY();
}
void SimpleRemoteInterpolation::Start() { Init(); }

// --- Positions as they arrive

void SimpleRemoteInterpolation::SetValues(Vector2 position, bool interpolate, AnimationNames animation,
                                          PlayerDirection direction) {
    Init();
    if (animation == AnimationNames::None && std::exchange(skipNextNoneAnimation, false)) return;
    received = {position, interpolate, animation, direction};
    isBodyExpressionWithFaceAnimationCalled = false;
    CheckParticles(animation);
}

void SimpleRemoteInterpolation::SetTransform() {
    constexpr int stillMessagesUntilWarp = 5;
    Init();
    waitsForSetTransform = false;
    if (player->isPortalAnimationActive) return;
    const AnimationNames animation = received.animation == AnimationNames::None ? wantedAnimation : received.animation;
    // A death, with its cause, is reported in a message of its own.
    if (animation == AnimationNames::Dying && currentAnimation != AnimationNames::Dying) return;
    if (received.direction != PlayerDirection::Center) wantedDirection = received.direction;
    if (!player->IsFishing()) wantedAnimation = AllowedHere(animation);

    if (received.position != wantedPosition) {
        const float seconds = float(Clock::time - lastTime);
        speeds[0] = speeds[1];
        speeds[1] = speeds[2];
        speeds[2] = seconds > 0 ? Distance(received.position, lastPosition) / seconds : 0;
        SetPace();
        stillMessages = 0;
    } else {
        if (++stillMessages >= stillMessagesUntilWarp) checkWarp = true;
        std::fill(std::begin(speeds), std::end(speeds), 0.0f);
    }
    lastPosition = received.position;
    lastTime = Clock::time;
    averageSpeed = std::accumulate(std::begin(speeds), std::end(speeds), 0.0f) / 3;

    wantedPosition = received.position;
    if (!received.interpolate || CheckDeathByCollider()) node->SetPosition(wantedPosition);
    Face();
}

// A player who has just started running covers little ground at first. Instead of dashing there and waiting, the avatar
// takes until the next position is due, and a little longer, as they arrive unevenly.
void SimpleRemoteInterpolation::SetPace() {
    constexpr float longestInterval = 0.6f, reserve = 1.1f;
    const float interval = float(Clock::time - std::exchange(lastNewsTime, Clock::time));
    if (interval < longestInterval) newsInterval = Lerp(newsInterval, interval, 0.3f);
    const bool isRunning = received.animation >= AnimationNames::Move && received.animation <= AnimationNames::Swim;
    const Vector2 way = received.position - node->Position().XY();
    pace = isRunning ? std::abs(way.x) / (newsInterval * reserve) : std::numeric_limits<float>::max();
    slowestClimb = std::max(way.y, 0.0f) / (newsInterval * reserve);
    isSinking = received.position.y < lastPosition.y;
}

void SimpleRemoteInterpolation::Face() {
    const bool isHitting = currentAnimation == AnimationNames::Hit || currentAnimation == AnimationNames::HitMove;
    const bool isRight = isHitting ? WorldController::ConvertMapPointToWorldPoint(hitMapPoint).x > node->Position().x
                                   : wantedDirection == PlayerDirection::Right;
    player->lastPlayerDirection = isRight ? PlayerDirection::Right : PlayerDirection::Left;
    isRight ? player->FlipToRight() : player->FlipToLeft();
}

// --- Every frame

void SimpleRemoteInterpolation::Update() {
    player->SetCurrentPlayerPositions();
    player->CheckWaterSplash();
    if (waitsForSetTransform) return;
    SetMovementValues();

    const Vector2 way = wantedPosition - node->Position().XY();
    const float sideways = way.x != 0 ? std::copysign(std::min(runSpeed, pace), way.x) : 0;
    Vector2 movement =
        Vector2{sideways, way.y > nearEnough && !FallsOn() ? ClimbingSpeed(way.y) : FallingSpeed()} * Clock::deltaTime;
    if (way.y <= nearEnough) slowestClimb = 0;
    if (std::abs(way.x) < std::abs(movement.x)) movement.x = way.x;
    player->velocity = movement;

    // Casting rays is expensive, and an idle avatar in the right place needs none.
    using enum AnimationNames;
    const bool isMoving = wantedAnimation >= Move && wantedAnimation <= Swim;
    if (!controller->isGrounded() || way != Vector2() || isMoving) controller->Move(movement, Clock::deltaTime);

    // A door may be closed for this client, but open for that player.
    const bool isInAir = wantedAnimation >= Jump && wantedAnimation <= Fall;
    if (ConfigData::IsAnyDoor(player->currentPlayerPositionBelowBlockType) && !isInAir && wantedAnimation != Swim)
        node->SetPosition({node->Position().x, wantedPosition.y});
    player->SetPupils();
    player->UpdateEyeLids();
    if ((checkWarp && !FallsOn()) || IsStuckUnderCeiling()) node->SetPosition(wantedPosition);

    isDead ? player->DeathHelper() : HandleAnimations();
    if (std::exchange(checkWarp, false)) stillMessages = 0;
}

// An avatar that has fallen past the last known place of a falling player doesn't turn back in mid-air, however late
// the next position arrives.
bool SimpleRemoteInterpolation::FallsOn() const {
    using enum AnimationNames;
    return isSinking && (wantedAnimation == StartFall || wantedAnimation == Fall) && !player->isSwimming &&
           wantedPosition.y > node->Position().y;
}

// With the measured speed alone, the avatar would hang in the air after a batch without news, and shoot far over a
// running jump, as that speed includes the way sideways. So it is fast enough to be there in time, and no faster than a
// jump to that height.
float SimpleRemoteInterpolation::ClimbingSpeed(float height) const {
    constexpr float mostOvershoot = 0.1f;  // when it is in a hurry
    return std::max(std::min(averageSpeed, SpeedToHeight(height, gravity)),
                    std::min(slowestClimb, SpeedToHeight(height + mostOvershoot, gravity)));
}

float SimpleRemoteInterpolation::FallingSpeed() const {
    const float speed = controller->velocity.y;
    if (speed < maxFallVelocity) return std::min(speed + airResistance * Clock::deltaTime, maxFallVelocity);
    return speed > maxFallVelocity ? speed + gravity * Clock::deltaTime : speed;
}

bool SimpleRemoteInterpolation::IsStuckUnderCeiling() const {
    if (!controller->isHeaded() ||
        !ConfigData::DoesBlockCauseDeathByCollider(player->currentPlayerPositionAboveBlockType))
        return false;
    const Vector2i wanted = PositionConversions::ConvertPlayersWorldPointToMapPoint(wantedPosition.x, wantedPosition.y);
    return std::abs(std::int64_t(wanted.y) - player->currentPlayerMapPoint.y) > 1;
}

// What the surrounding blocks and the worn items allow.
void SimpleRemoteInterpolation::SetMovementValues() {
    const PlayerData* data = player->myPlayerData;
    const auto worn = [&](AnimationHotSpots slot) { return data ? data->hotSpotsBlockTypes[slot] : BlockType::None; };
    const BlockType water = player->currentPlayerPositionBlockWaterType;
    const bool isSwimming = player->isSwimming = ConfigData::IsBlockSwimming(water);
    player->isInFog = ConfigData::IsBlockFog(water);
    const BlockType around = isSwimming ? water : player->currentPlayerPositionBlockType;
    const bool isMounted = player->IsFlyingMountActive();

    gravity = ConfigData::GetBlockGravity(around, WorldGravity(), ConfigData::fpsSetting);
    if (isMounted) gravity *= ConfigData::mountFlyingGravityMultiplier;
    airResistance = ConfigData::GetBlockAirResistance(around);
    if (isSwimming) {
        runSpeed = ConfigData::GetBlockRunSpeed(water) * (data ? data->GetSwimmingSpeedMultiplier() : 1);
    } else {
        const BlockType mount = worn(AnimationHotSpots::Mount), shoes = worn(AnimationHotSpots::Shoes);
        runSpeed = ConfigData::GetBlockRunSpeed(player->currentPlayerPositionBelowBlockType);
        if (isMounted || ConfigData::ShouldCauseRunSpeedChange(shoes))
            runSpeed *= ConfigData::GetBlockRunSpeed(isMounted ? mount : shoes) / ConfigData::runSpeed;
    }
    using enum AnimationNames;
    player->isRocketActive = !isSwimming && (wantedAnimation == UseRocket || wantedAnimation == MountFlyingWithInput);
    if (wantedAnimation == FallParachute)
        maxFallVelocity = ConfigData::GetPlayerMaxFallVelocity(around, PlayerJumpMode::Parachute);
    else if (player->isRocketActive)
        maxFallVelocity = ConfigData::GetPlayerMaxFallVelocity(
            around, wantedAnimation == UseRocket ? PlayerJumpMode::Rocket : PlayerJumpMode::MountFlying);
    else
        maxFallVelocity = ConfigData::GetPlayerMaxFallVelocityWithoutParachute(
            around, wantedAnimation, worn(AnimationHotSpots::TopArmItem), worn(AnimationHotSpots::Back), isMounted);
    ShowSurroundings();
}

bool SimpleRemoteInterpolation::CheckDeathByCollider() const { return player && player->FindCrushingTile(); }

// --- A new life

void SimpleRemoteInterpolation::StandAt(Vector2i mapPoint) {
    std::fill(std::begin(speeds), std::end(speeds), 0.0f);
    averageSpeed = slowestClimb = 0;
    lastPosition = wantedPosition = WorldController::ConvertPlayerMapPointToWorldPoint(mapPoint);
    lastTime = Clock::time;
    isDead = checkWarp = false;
    stillMessages = 0;
    wantedAnimation = currentAnimation = AnimationNames::Idle;
}

void SimpleRemoteInterpolation::ResetForPlayerPool(Vector2i mapPoint) {
    Init();
    StandAt(mapPoint);
    player->WearFlyingMountIfNeeded();
    player->UpdateMountSound();
}

void SimpleRemoteInterpolation::Reset(Vector2i mapPoint, float healthBarValue) {
    if (!player) return;
    StandAt(mapPoint);
    node->SetPosition(wantedPosition);
    received = {.position = wantedPosition, .direction = wantedDirection};  // earlier ones are of the place it left
    waitsForSetTransform = true;
    player->ComeBack(healthBarValue);
    const World* world = SessionState::world;
    const BlockType block = world ? world->GetBlockType(mapPoint) : BlockType::None;
    if (!ConfigData::IsBlockPortal(block) && !ConfigData::IsBlockCheckPoint(block)) return;
    player->ActivatePortalInAnimation(block);
    if (block == BlockType::EntrancePortal)
        ControllerHelper::worldController->ActivateEntrancePortalAnimation(mapPoint);
}
