// Jumps, and how wings, jet packs and flying mounts change them. A jump has a height, which drains while the button is
// held: as long as some is left, every step sets the rising speed anew. After the release, gravity does the rest.
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/avatar/movement/CharacterController2D.h"
#include "client/avatar/movement/Steps.h"
#include "client/session/ControllerHelper.h"
#include "engine/scene/Clock.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WornItems.h"
#include "model/requests/AvatarRequests.h"
#include "model/requests/BlockRequests.h"

namespace {
// A mount hops on the ground instead of jumping.
float MountJumpFactor() { return AtFrameRate(0.018f, 0.005f); }

float DrainOf(PlayerJumpMode mode) {
    const auto& speeds = AtFrameRate(ConfigData::jumpHeightReductionSpeed, ConfigData::jumpHeightReductionSpeed60FPS);
    return std::size_t(mode) < speeds.size() ? speeds[std::size_t(mode)] : 0.7f;
}
float HeightOver(BlockType block) {
    return ConfigData::GetBlockJumpHeight(block, ConfigData::fpsSetting, WorldGravity(), false);
}
}  // namespace

// What the block below does to the avatar. In an entrance portal it does nothing.
Player::Ground Player::GetGround() const {
    const BlockType below = currentPlayerPositionBelowBlockType;
    if (currentPlayerPositionBlockType == BlockType::EntrancePortal) return Ground::Plain;
    if (ConfigData::IsBlockHot(below)) return Ground::Hot;
    if (ConfigData::IsBlockPinball(below)) return Ground::Pinball;
    if (ConfigData::IsBlockElastic(below)) return Ground::Elastic;
    if (ConfigData::IsBlockTrampolin(below)) return Ground::Trampoline;
    if (ConfigData::IsBlockSpring(below) &&
        IsSpringDirectionAgainstPlayer(currentPlayerBelowMapPoint, BlockDirection::Up))
        return Ground::Spring;
    return Ground::Plain;
}

// Springs and elastic blocks throw once, in the step in which the avatar lands on them.
bool Player::DoesGroundThrow() const {
    const Ground ground = GetGround();
    if (ground == Ground::Spring || ground == Ground::Elastic)
        return lastFrameVelocityY < ConfigData::velocityYWhenActivatingSpring;
    return ground != Ground::Plain;
}

void Player::OfferJumpHeight() {
    const BlockType here = currentPlayerPositionBlockType, below = currentPlayerPositionBelowBlockType;
    const float factor = jumpMode == PlayerJumpMode::MountFlying ? MountJumpFactor() : 1;
    jumpMinHeight = ConfigData::GetPlayerJumpMinHeight(below, jumpMode);
    if (!IsGrounded()) {
        jumpNormalHeight = HeightOver(ConfigData::IsBlockPlatform(here) ? BlockType::None : here) * factor;
        return;
    }
    const Ground ground = GetGround();
    const bool isThrown = (ground == Ground::Spring || ground == Ground::Elastic) && !DoesGroundThrow();
    const bool isInPortal = here == BlockType::EntrancePortal;
    const bool isIdleSpring = ConfigData::IsBlockSpring(below) && ground == Ground::Plain;
    if (isThrown)
        jumpNormalHeight = HeightOver(here);
    else if (isInPortal && ConfigData::IsBlockHot(below))
        jumpNormalHeight = HeightOver(BlockType::SoilBlock);
    else
        jumpNormalHeight = HeightOver(isInPortal || isIdleSpring ? BlockType::None : below) * factor;
    if (!jumpButton) canUseRocket = false;
}

void Player::Land() {
    velocity.y = 0;
    isDoubleJumpFirstJumpDone = isTripleJumpFirstJumpDone = isTripleJumpSecondJumpDone = false;
    isStunnedBeforeGrounded = false;
    bounceSphereFromBlock = {};

    const bool isFlying = jumpMode == PlayerJumpMode::MountFlying;
    const bool hopsOn = isContinuesJumpingActivated && !isFlying && !IsFishing();
    const bool wantsToJump = jumpButtonDown || (hopsOn && jumpButton);
    if (!wantsToJump && !DoesGroundThrow()) {
        // jumpHeight stays as it was: landing doesn't restore what a held jump has used up.
        if (!hopsOn) isJumpLanding = false;
        return;
    }
    isJumpLanding = true;
    jumpCounter = 0;
    if (hopsOn && wantsToJump) {
        ShowJump();
        if (!isSwimming) CheckBadBowels();
    }

    const Ground ground = GetGround();
    if (ground == Ground::Spring) {
        DoSpringAnimation(currentPlayerPositionBelowBlockType, currentPlayerBelowMapPoint);
        shouldPlayBounceAudio = true;
        bouncedFrom = currentPlayerPositionBelowBlockType;
    } else if (ground == Ground::Pinball) {
        ShowJump();
        doMoveAnimationFlag = false;
    } else if (ground != Ground::Elastic && !isFlying) {
        const BlockType footing = GetBelowBlockTypeWithCollider();
        OutgoingMessages::SendPlayPlayerAudioMessage(int(SoundType::PlayerJump), footing);
        PlayJumpSound(footing);
    }
    if (!isFlying || ground != Ground::Plain) PlayDust(node->Position().XY(), GetBelowBlockTypeWithCollider());
    if (ground == Ground::Plain) rocketHeightIncreaseSpeed = mountFlyingHeightIncreaseSpeed = 0;
    // Ground that throws the avatar throws a mount just as high.
    if (isFlying && ground != Ground::Plain) jumpNormalHeight /= MountJumpFactor();
    jumpHeight = jumpNormalHeight;
}

void Player::Jump() {
    const bool holds = jumpButton || jumpButtonDown;
    const bool isFlying = jumpMode == PlayerJumpMode::MountFlying;
    const bool isBounced = bounceSphereFromBlock.waits || bounceSphereFromAIEnemy.waits;
    if (!(isFlying && holds) && !isStunnedBeforeGrounded && ShouldStartJump()) return StartJump();
    if (!jumpButton) return ReleaseJump();
    if (isStunnedBeforeGrounded || isStunnedBeforeTime || isBounced) {
        if (jumpButtonUp) ReleaseJump();
        return;
    }
    if (!isSwimming && canUseRocket && jumpMode == PlayerJumpMode::Rocket)
        ThrustRocket();
    else if (!isSwimming && canUseMountFlying && isFlying)
        ThrustMount();
    else
        HoldJump();
    if (isContinuesJumpingActivated && IsGrounded() && !IsFishing()) ShowJump();
}

bool Player::ShouldStartJump() const {
    const bool isGrounded = IsGrounded();
    const Ground ground = GetGround();
    if (isGrounded && ground != Ground::Hot && ground != Ground::Pinball && DoesGroundThrow()) return true;
    if (!jumpButtonDown || isStunnedBeforeTime) return false;
    if (isGrounded && isJumpLanding) return true;
    // With wings, the avatar can jump again in the air. After walking off an edge, it has lost the jump from the
    // ground.
    if (jumpMode == PlayerJumpMode::Double)
        return isGrounded ? jumpCounter == 0 : !isDoubleJumpFirstJumpDone || jumpCounter == 1;
    if (jumpMode == PlayerJumpMode::Triple)
        return isGrounded
                   ? jumpCounter == 0
                   : !isTripleJumpFirstJumpDone || jumpCounter == 1 || (isTripleJumpSecondJumpDone && jumpCounter == 2);
    return false;
}

void Player::StartJump() {
    if (jumpMode == PlayerJumpMode::Double || jumpMode == PlayerJumpMode::Triple) {
        bool& isFirstDone = jumpMode == PlayerJumpMode::Double ? isDoubleJumpFirstJumpDone : isTripleJumpFirstJumpDone;
        if (!IsGrounded()) TellAndPlaySound(SoundType::PlayerWings, GetBackBlockType());
        if (!IsGrounded() && !isFirstDone) jumpCounter = 1;
        isFirstDone = true;
        if (jumpMode == PlayerJumpMode::Triple && jumpCounter == 1) isTripleJumpSecondJumpDone = true;
        jumpCounter++;
        jumpHeight = jumpNormalHeight * (IsGrounded() ? 1 : AtFrameRate(0.675f, 0.67329f));
    }
    if (jumpMode == PlayerJumpMode::LongJump && (jumpButton || jumpButtonDown)) {
        OutgoingMessages::SendActivateBackParticleSystemMessage();
        ActivateBackParticleSystem(true);
    }
    if (jumpMode == PlayerJumpMode::Rocket && rocketFuel <= 0) canUseRocket = false;
    velocity.y = SpeedToHeight(jumpHeight, gravity);
    ShowJump();
    if (!isSwimming) CheckBadBowels();
    isJumpLanding = false;
}

void Player::HoldJump() {
    if (std::exchange(shouldPlayBounceAudio, false)) TellAndPlaySound(SoundType::PlayerBounceWithJump, bouncedFrom);
    jumpHeight = std::max(jumpHeight - Clock::deltaTime * DrainOf(jumpMode), jumpMinHeight);
    if (playerCharacterController2D->isHeaded()) {
        cooldownCounterToForceQuitJumpWhenHeaded -= Clock::deltaTime;
        if (cooldownCounterToForceQuitJumpWhenHeaded <= 0) jumpHeight = 0;
    }
    if (jumpHeight > 0) velocity.y = SpeedToHeight(jumpHeight, gravity);

    if (jumpMode == PlayerJumpMode::MountFlying) {
        isMountFlyingActive = false;
        if (!leftButton && !rightButton && !leftButtonDown && !rightButtonDown) {
            PlayMainAnimation(AnimationNames::MountFlying);
            DeactivateBackParticleSystem();
        }
    } else if (jumpMode == PlayerJumpMode::Rocket) {
        isRocketActive = isRocketDeactivatedByEmptyFuel = false;
        DeactivateBackParticleSystem();
    }
}

void Player::ReleaseJump() {
    if (std::exchange(shouldPlayBounceAudio, false)) TellAndPlaySound(SoundType::PlayerBounce, bouncedFrom);
    jumpHeight = 0;
    cooldownCounterToForceQuitJumpWhenHeaded = cooldownToForceQuitJumpWhenHeaded;
    if (jumpMode == PlayerJumpMode::MountFlying) {
        canUseMountFlying = true;
        mountFlyingHeightIncreaseSpeed = 0;
    } else if (jumpMode == PlayerJumpMode::Rocket) {
        canUseRocket = !IsGrounded();  // it fires with the next press, in the air
        RegenerateRocketFuel();
    }
}

// --- Rockets and mounts accelerate, instead of setting the speed.

namespace {
struct Thruster {
    float increase, reduction, minHeight, maxHeight, maxVelocityY;
};
void Push(const Thruster& thruster, float mostIncrease, float gravity, float& increaseSpeed, float& height,
          float& velocityY) {
    increaseSpeed = std::min(increaseSpeed + Clock::deltaTime * thruster.increase, mostIncrease);
    height += Clock::deltaTime * thruster.reduction * increaseSpeed * increaseSpeed;
    height = height > thruster.maxHeight ? thruster.maxHeight : std::max(height, thruster.minHeight);
    if (velocityY < thruster.maxVelocityY)
        velocityY = std::min(velocityY + SpeedToHeight(height, gravity), thruster.maxVelocityY);
}
}  // namespace

void Player::ThrustRocket() {
    using namespace ConfigData;
    if (rocketFuel <= 0 || isRocketDeactivatedByEmptyFuel) return RunOutOfFuel();
    rocketFuel -= Clock::deltaTime * AtFrameRate(rocketFuelConsumptionSpeed, rocketFuelConsumptionSpeed60FPS);
    Push({AtFrameRate(rocketHeightIncreaseSpeedFactor, rocketHeightIncreaseSpeedFactor60FPS),
          AtFrameRate(rocketHeightReductionSpeedFactor, rocketHeightReductionSpeedFactor60FPS),
          AtFrameRate(minRocketJumpHeight, minRocketJumpHeight60FPS),
          AtFrameRate(maxRocketJumpHeight, maxRocketJumpHeight60FPS), maxRocketVelocityY},
         DrainOf(jumpMode), gravity, rocketHeightIncreaseSpeed, jumpHeight, velocity.y);
    isRocketActive = true;
    rocketFuelRegenerationCooldown = rocketFuelRegenerationCooldownTime;
    ActivateBackParticleSystem(false);
    PlayMainAnimation(AnimationNames::UseRocket);
    SetPupilsDirection(Direction::Up);
}

void Player::RunOutOfFuel() {
    if ((isContinuesJumpingActivated || IsFishing()) && IsGrounded()) {
        if (rocketFuel <= 0) canUseRocket = false;
        velocity.y = SpeedToHeight(jumpHeight, gravity);
        ShowJump();
        isJumpLanding = false;
    } else {
        jumpHeight = 0;
    }
    RegenerateRocketFuel();
    DeactivateBackParticleSystem();
    if (isRocketActive) TellAndPlaySound(SoundType::PlayerRocketEmpty, GetBackBlockType());
    isRocketDeactivatedByEmptyFuel = true;
    isRocketActive = false;
}

void Player::ThrustMount() {
    using namespace ConfigData;
    Push({AtFrameRate(mountFlyingHeightIncreaseSpeedFactor, mountFlyingHeightIncreaseSpeedFactor60FPS),
          AtFrameRate(mountFlyingHeightReductionSpeedFactor, mountFlyingHeightReductionSpeedFactor60FPS),
          AtFrameRate(minMountFlyingJumpHeight, minMountFlyingJumpHeight60FPS),
          AtFrameRate(maxMountFlyingJumpHeight, maxMountFlyingJumpHeight60FPS), maxMountFlyingVelocityY},
         DrainOf(jumpMode), gravity, mountFlyingHeightIncreaseSpeed, jumpHeight, velocity.y);
    isMountFlyingActive = true;
    ActivateBackParticleSystem(false);
    PlayMainAnimation(AnimationNames::MountFlyingWithInput);
    if (std::exchange(shouldPlayBounceAudio, false)) TellAndPlaySound(SoundType::PlayerBounceWithJump, bouncedFrom);
}

void Player::RegenerateRocketFuel() {
    rocketHeightIncreaseSpeed = 0;
    if (rocketFuelRegenerationCooldown > -0.2f) rocketFuelRegenerationCooldown -= Clock::deltaTime;
    if (rocketFuelRegenerationCooldown <= 0)
        rocketFuel = std::min(rocketFuel + Clock::deltaTime * ConfigData::rocketFuelRegenerationSpeed,
                              ConfigData::fullRocketFuel);
}

// Checks once a step whether a rocket or mount is still in use.
void Player::KeepFlyingOrNot() {
    const bool isRocket = jumpMode == PlayerJumpMode::Rocket, isMount = jumpMode == PlayerJumpMode::MountFlying;
    if (isSwimming && (isRocket || isMount)) {
        canUseRocket = canUseMountFlying = false;
        jumpHeight = jumpMinHeight;
    }
    if (isRocket && (isSwimming || !isRocketActive)) RegenerateRocketFuel();

    const bool isHelpless =
        isStunnedBeforeGrounded || isStunnedBeforeTime || bounceSphereFromBlock.waits || bounceSphereFromAIEnemy.waits;
    if (jumpButton && !isHelpless && ((isRocket && !isDead) || isMount)) return;
    if (!isMount) {
        const PlayerJumpMode back = ConfigData::GetPlayerJumpModeForBlock(GetBackBlockType());
        if (back != PlayerJumpMode::Double && back != PlayerJumpMode::Triple) DeactivateBackParticleSystem();
    } else if (!leftButton && !rightButton && !leftButtonDown && !rightButtonDown) {
        PlayMainAnimation(AnimationNames::MountFlying);
        DeactivateBackParticleSystem();
    }
    isMountFlyingActive = isRocketActive = isRocketDeactivatedByEmptyFuel = false;
}

float Player::GetRocketFuel() const { return isLocalPlayer ? rocketFuel : ConfigData::fullRocketFuel; }
float Player::GetRocketFuelMax() const { return ConfigData::fullRocketFuel; }

void Player::SetPlayerJumpModeIfNeeded(AnimationHotSpots hotSpot, BlockType blockType) {
    const PlayerJumpMode mode = ConfigData::GetPlayerJumpModeForBlock(blockType);
    if (hotSpot == ConfigData::GetPlayerJumpModeAnimationHotSpot()) {
        jumpMode = mode;
        ShowBackEffect(blockType);
        if (mode != PlayerJumpMode::Rocket) return;
        rocketFuel = 0;  // a rocket starts empty
        rocketFuelRegenerationCooldown = ConfigData::rocketFuelRegenerationCooldownTime;
    } else if (hotSpot == ConfigData::GetPlayerContinuesJumpingAnimationHotSpot()) {
        isContinuesJumpingActivated = mode == PlayerJumpMode::ContinuousJumping;
        if (!isContinuesJumpingActivated) SetDirectionWrapperPositionIfNeeded(hotSpot, Worn(hotSpot));
    }
}

// --- Stuns time out if nothing else ends them.

void Player::CheckStuns() {
    const int stepsUntilGrounded = AtFrameRate(10, 20), stepsOfTime = AtFrameRate(20, 40);
    if (isStunnedBeforeGrounded && ++resetStunnedBeforeGroundedFixedStepCounter >= stepsUntilGrounded) {
        isStunnedBeforeGrounded = false;
        jumpHeight = 0;
    }
    if (isStunnedBeforeTime && ++resetStunnedBeforeTimeFixedStepCounter >= stepsOfTime) {
        isStunnedBeforeTime = false;
        jumpHeight = 0;
        if (std::exchange(shouldActivateJumpButtonFlags, false)) jumpButton = true;
    }
}

void Player::StunUntilGrounded() {
    isStunnedBeforeGrounded = true;
    resetStunnedBeforeGroundedFixedStepCounter = 0;
}

// --- How it looks and sounds

void Player::ShowJump() {
    if (isSwimming) return;
    PlayMainAnimation(AnimationNames::Jump);
    SetPupilsDirection(Direction::Up);
}

void Player::PlayJumpSound(BlockType ground) {
    const BlockType shoes = Worn(AnimationHotSpots::Shoes);
    AudioManager::Play(SoundType::PlayerJump, ConfigData::GetBlockMaterialClass(ground), DistanceFromLocalPlayer());
    if (ConfigData::ShouldDoExtraStepJumpOrLandingAudio(shoes)) PlaySound(SoundType::PlayerJumpExtra, shoes);
    if (!isLocalPlayer) PlayDust(node->Position().XY(), ground);
}
