// One step of the local avatar's own physics, 30 or 60 times a second. Surrounding blocks and worn items set the
// parameters, the buttons give the direction, and CharacterController2D finds out how far the avatar gets. The order
// matters: later stages read what earlier ones have set.
#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/avatar/movement/Steps.h"
#include "engine/scene/Clock.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/WornItems.h"
#include "model/player/PlayerData.h"
#include "model/transport/SessionState.h"

void Player::FixedStep() {
    if (isLocalPlayer) {
        SetCurrentPlayerPositions();
        CheckWaterSplash();
    }
    if (myPlayerData) CheckDoors(*myPlayerData);
    if (!isLocalPlayer) {
        TakeHitHelper();
        CheckMapPointChangeRemotePlayer();
        return;
    }
    if (isPortalAnimationActive || SessionState::connectionStatus != PlayerConnectionStatus::InRoom) return;

    CheckPoisoned();
    CheckStuns();
    CheckBlockInteractionLocalPlayer();
    if (!isDead) CheckPortals();
    CheckStartAndFinish();
    CheckCheckPoints();
    CheckMapPointChange();
    TakeHitHelper();

    SetDamping();
    CheckProximitySensor();
    if (IsGrounded()) {
        CheckPressurePad();
        CheckOpenAfterTouchDelay();
    }
    OfferJumpHeight();
    SetWaterAndGravity();
    CheckHurtingBlocks();
    if (!isDead) {
        if (IsGrounded()) {
            Land();
            BounceOffGround();
        } else {
            BounceOffCeilingAndWalls();
        }
        CheckRequestedHit();
        CheckTraps();
    }
    SetWantedDirection();
    if (isSwimming) SetSwimmingJumpHeight();
    PlaySwimmingSound();
    if (!isDead) Jump();
    if (isSwimming) CapSwimmingSpeed();
    ApplyBounces();
    ApplyOutsideForces();

    SetHorizontalVelocity();
    Fall();
    ShowFall();
    Move();
    CheckShouldDeactivatePressurePad();
    CheckShouldDeactivateProximitySensor();
}

// How quickly the avatar reaches its speed, or stops. Skates grip while the player steers, and glide otherwise.
void Player::SetDamping() {
    const BlockType below = currentPlayerPositionBelowBlockType, shoes = Worn(AnimationHotSpots::Shoes);
    inAirDamping = ConfigData::inAirDamping;
    groundDamping = ConfigData::GetBlockGroundDamping(below);
    if (IsFlyingMountActive()) {
        groundDamping = inAirDamping = ConfigData::GetBlockGroundDamping(Worn(AnimationHotSpots::Mount));
        return;
    }
    float gliding = 1;
    if (ConfigData::IsIceSkateItem(shoes) && ConfigData::ShouldIceSkateItemCauseSpecialGroundDamping(below))
        gliding = ConfigData::GetIceSkateIceDampingMultiplier(shoes);
    else if (ConfigData::IsRollerbladesItem(shoes) &&
             ConfigData::ShouldRollerbladesItemCauseSpecialGroundDamping(below, currentPlayerPositionBlockType))
        gliding = ConfigData::GetRollerbladesDampingMultiplier(shoes, below, currentPlayerPositionBlockType,
                                                               currentPlayerPositionBlockWaterType);
    else
        return;
    groundDamping = rightButton || leftButton ? ConfigData::GetBlockGroundDamping(shoes) : groundDamping * gliding;
}

void Player::SetGravityAndRunSpeed() {
    const BlockType below = currentPlayerPositionBelowBlockType, shoes = Worn(AnimationHotSpots::Shoes);
    gravity = ConfigData::GetBlockGravity(currentPlayerPositionBlockType, WorldGravity(), ConfigData::fpsSetting);
    runSpeed = ConfigData::GetBlockRunSpeed(below);
    if (IsFlyingMountActive()) {
        runSpeed *= ConfigData::GetBlockRunSpeed(Worn(AnimationHotSpots::Mount)) / ConfigData::runSpeed;
    } else if (ConfigData::ShouldCauseRunSpeedChange(shoes)) {
        const bool skates =
            ConfigData::IsIceSkateItem(shoes) && ConfigData::ShouldIceSkateItemCauseSpecialRunSpeed(below);
        runSpeed *= (skates ? ConfigData::GetIceSkateItemSpecialRunSpeed(shoes) : ConfigData::GetBlockRunSpeed(shoes)) /
                    ConfigData::runSpeed;
    }
}

void Player::SetWantedDirection() {
    const bool isStunned = isStunnedBeforeGrounded || isStunnedBeforeTime;
    if (!rightButton && !leftButton) {
        normalizedHorizontalSpeed = 0;
        if (!isDead) StandStill();
    } else if (isDead) {
        normalizedHorizontalSpeed = 0;
    } else if (isStunned) {
        normalizedHorizontalSpeed = 0;
        StandStill();
    } else if (!didTakeVelocityChangeFromHit) {
        normalizedHorizontalSpeed = lastNormalizedHorizontalSpeed = rightButton ? 1.0f : -1.0f;
        lastPlayerDirection = rightButton ? Direction::Right : Direction::Left;
        rightButton ? FlipToRight() : FlipToLeft();
        ShowRun();
    }
}

void Player::StandStill() {
    const bool isFlying = jumpMode == PlayerJumpMode::MountFlying;
    if (IsGrounded()) {
        StartBlockInteractionCheck();
        PlayMainAnimation(AnimationNames::Idle);
    }
    if ((IsGrounded() || isFlying) && !IsStriking()) SetPupilsDirection(Direction::Center);
    if (!isFlying) return;
    if (!jumpButton && !jumpButtonDown) {
        PlayMainAnimation(AnimationNames::MountFlying);
        DeactivateBackParticleSystem();
    }
    MountFlyingResetPlayerHeadAfterHit();
}

void Player::ShowRun() {
    const bool isFlying = jumpMode == PlayerJumpMode::MountFlying;
    if (doMoveAnimationFlag && IsGrounded() && !useButton)
        PlayMainAnimation(AnimationNames::Move);
    else if (!isFlying)
        return;
    SetPupilsDirection(Direction::Right);  // forward: the face is mirrored with the body
    if (!isFlying) return;
    PlayMainAnimation(AnimationNames::MountFlying);
    ActivateBackParticleSystem(false);
    MountFlyingResetPlayerHeadAfterHit();
}

void Player::SetHorizontalVelocity() {
    const float damping = IsGrounded() ? groundDamping : inAirDamping;
    velocity.x =
        Lerp(velocity.x, normalizedHorizontalSpeed * runSpeed * runSpeedPoisonedMultiplier, damping * Clock::deltaTime);
    if (didTakeVelocityChangeFromHit) {
        if (velocityChangeFromHit >= velocityChangeFromHitMax) {
            didTakeVelocityChangeFromHit = false;
        } else {
            velocityChangeFromHit += Clock::deltaTime * playerHitOtherPlayerVelocityChangeSpeed;
            velocity.x +=
                velocityChangeFromHitDirection == Direction::Right ? velocityChangeFromHit : -velocityChangeFromHit;
        }
        velocity.x = std::clamp(velocity.x, -std::abs(runSpeed), std::abs(runSpeed));
    }
    const float rest = AtFrameRate(0.012f, 0.006f);
    if (std::abs(velocity.x) < rest) velocity.x = 0;
}

// A fall that is too fast is slowed down gradually.
void Player::Fall() {
    const BlockType around = isSwimming ? currentPlayerPositionBlockWaterType : currentPlayerPositionBlockType;
    const bool hasParachute = jumpMode == PlayerJumpMode::Parachute && !isDead && (jumpButton || jumpButtonDown);
    airResistance = ConfigData::GetBlockAirResistance(around);
    if (hasParachute) {
        maxFallVelocity = ConfigData::GetPlayerMaxFallVelocity(around, PlayerJumpMode::Parachute);
        velocity.y < 0 ? ActivateBackParticleSystem(false) : DeactivateBackParticleSystem();
    } else {
        maxFallVelocity = ConfigData::GetPlayerMaxFallVelocityWithoutParachute(
            around, GetCurrentAnimation(), Worn(AnimationHotSpots::TopArmItem), Worn(AnimationHotSpots::Back),
            IsFlyingMountActive());
        KeepFlyingOrNot();
    }
    if (isSwimming && jumpButton && !isStunnedBeforeGrounded && !isStunnedBeforeTime)
        PlayMainAnimation(AnimationNames::Swim);

    if (velocity.y < maxFallVelocity)
        velocity.y = std::min(velocity.y + airResistance * Clock::deltaTime, maxFallVelocity);
    else if (velocity.y > maxFallVelocity)
        velocity.y += gravity * Clock::deltaTime *
                      (jumpMode == PlayerJumpMode::MountFlying ? ConfigData::mountFlyingGravityMultiplier : 1);
}

void Player::ShowFall() {
    constexpr float almostFalling = 0.1f;
    if (IsGrounded() || velocity.y >= almostFalling) return;
    if (isSwimming) {
        if (jumpButton) return;
        PlayMainAnimation(AnimationNames::Fall);
        SetPupilsDirection(Direction::Down);
        return;
    }
    const bool isCarried = jumpMode == PlayerJumpMode::MountFlying
                               ? isMountFlyingActive
                               : jumpMode == PlayerJumpMode::Rocket && isRocketActive;
    if (std::exchange(isFirstStartFallDone, true) && !isCarried) {
        PlayMainAnimation(AnimationNames::StartFall);
        if (jumpMode != PlayerJumpMode::MountFlying) SetPupilsDirection(Direction::Down);
    }
}

void Player::Move() {
    velocity.x = std::clamp(velocity.x, -ConfigData::maxXVelocity, ConfigData::maxXVelocity);
    playerCharacterController2D->Move(velocity * Clock::deltaTime, Clock::deltaTime);
    velocity = playerCharacterController2D->velocity;
    lastFrameVelocityY = velocity.y;

    leftButtonDown = leftButtonUp = rightButtonDown = rightButtonUp = jumpButtonDown = jumpButtonUp = false;
    hitFromBlockBlockType = BlockType::None;
    hitFromBlockMapPoint = {};
    doMoveAnimationFlag = true;
}

bool Player::IsGrounded() const { return playerCharacterController2D && playerCharacterController2D->isGrounded(); }
bool Player::IsFlyingMountActive() const { return myPlayerData && myPlayerData->IsFlyingMountActive(); }

// After a strike, restarts a rider's animation so that the head looks ahead again.
void Player::MountFlyingResetPlayerHeadAfterHit() {
    if (jumpMode != PlayerJumpMode::MountFlying || useButton || IsStriking() || !playerHeadAnimator ||
        GetCurrentHeadAnimation() != FaceFor(AnimationNames::Hit))
        return;
    const AnimationNames body = GetCurrentAnimation();
    PlayMainAnimation(AnimationNames::MountFlyingSleep);
    PlayMainAnimation(body);
}
