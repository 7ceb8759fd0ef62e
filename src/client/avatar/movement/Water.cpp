// The stages of a step in water: moving, breathing, and taking damage.
#include "client/audio/AudioManager.h"
#include "client/avatar/Player.h"
#include "client/avatar/movement/Steps.h"
#include "client/looks/AnimatorBrindle.h"
#include "client/session/ControllerHelper.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "engine/sound/AudioSource.h"
#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/Device.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/AvatarMovement.h"
#include "model/config/rules/Faces.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/config/rules/WornItems.h"
#include "model/player/PlayerData.h"

void Player::SetWaterAndGravity() {
    const BlockType water = currentPlayerPositionBlockWaterType;
    const bool wasSwimming = isSwimming;
    isSwimming = ConfigData::IsBlockSwimming(water);
    isInFog = ConfigData::IsBlockFog(water);
    takeHitFromInstaDamageWaterCooldown = std::max(takeHitFromInstaDamageWaterCooldown - Clock::deltaTime, 0.0f);
    if (isSwimming) {
        gravity = ConfigData::GetBlockGravity(water, WorldGravity(), ConfigData::fpsSetting);
        runSpeed = ConfigData::GetBlockRunSpeed(water) * SwimmingSpeed();
        if (!isDead) HoldBreath();
        Breathe();
        if (!isDead && ConfigData::IsBlockInstaDamageWater(water) && takeHitFromInstaDamageWaterCooldown <= 0) {
            takeHitFromInstaDamageWaterCooldown = ConfigData::takeHitFromInstaDamageWaterCooldownTime;
            TakeHitFromWater();
        }
    } else {
        SetGravityAndRunSpeed();
        if (wasSwimming) LeaveWater();
        RecoverBreath();
    }
    ShowDepth();
}

float Player::SwimmingSpeed() const { return myPlayerData ? myPlayerData->GetSwimmingSpeedMultiplier() : 1; }

// In liquids and fog, and inside blocks that look like them, the avatar is drawn behind their surface.
void Player::ShowDepth() {
    using enum BlockSortingLayerType;
    const bool isUnder = isSwimming || isInFog ||
                         ConfigData::ShouldPlayerBeSameSortingLayerThanSwimming(currentPlayerPositionBlockType) ||
                         ConfigData::ShouldPlayerBeSameSortingLayerThanSwimming(currentPlayerPositionBlockWaterType);
    const BlockSortingLayerType now = currentPlayerSortingLayerType;
    if (isUnder && now != PropsShadow && now != PropsWithAlpha && now != PlayerUnderWater)
        SetPlayerSortingOrderName(PlayerUnderWater);
    if (!isUnder && now == PlayerUnderWater) SetPlayerSortingOrderName(BlockSortingLayerType::Player);
}

// Shows the face for being under water. If the avatar is talking, it goes on talking.
void Player::HoldBreath() {
    if (!playerHeadAnimator) return;
    const AnimatorBrindle& head = *playerHeadAnimator;
    using enum AnimationNames;
    if (wantedFace.seconds == 0 && !head.CanOverrideAnimation()) {
        if (!head.IsSameAnimation(FaceHoldBreathTalk))
            SetFacialExpression(FaceHoldBreathTalk, head.GetKeepThisAnimationOnCooldownCounter());
    } else if (wantedFace.seconds <= 0 || !ConfigData::IsAnimationTalkAnimation(wantedFace.animation)) {
        SetFacialExpression(FaceHoldBreath, 0);
    }
}
void Player::ReleaseBreath() {
    if (!playerHeadAnimator) return;
    const AnimationNames face = FaceFor(AnimationNames::Idle);
    if (wantedFace.seconds != 0 || playerHeadAnimator->CanOverrideAnimation())
        SetFacialExpression(face, 0);
    else
        SetFacialExpression(ConfigData::GetFacialExpressionTalkAnimation(face),
                            playerHeadAnimator->GetKeepThisAnimationOnCooldownCounter());
}

void Player::LeaveWater() {
    ReleaseBreath();
    if (jumpMode != PlayerJumpMode::MountFlying) return;
    canUseMountFlying = true;
    mountFlyingHeightIncreaseSpeed = jumpHeight = 0;
}

void Player::Breathe() {
    if (isSubAquaticPerkActive || isDead) return;
    if (oxygen > 0) {
        oxygenTakeHitFromWaterCooldown = ConfigData::oxygenTakeHitFromWaterCooldownTime;
        oxygen -= Clock::deltaTime * ConfigData::oxygenConsumptionSpeed *
                  ConfigData::GetOxygenConsumptionSpeedMultiplier(Worn(AnimationHotSpots::Mask));
        ShowOxygenBar();
        return;
    }
    oxygenTakeHitFromWaterCooldown -= Clock::deltaTime;
    if (oxygenTakeHitFromWaterCooldown > 0) return;
    oxygenTakeHitFromWaterCooldown = ConfigData::oxygenTakeHitFromWaterCooldownTime;
    TakeHitFromWater();
}

void Player::RecoverBreath() {
    if (oxygen >= ConfigData::playerOxygen) return;
    oxygen = std::min(oxygen + Clock::deltaTime * ConfigData::oxygenRegenerationSpeed, ConfigData::playerOxygen);
    SetOxygenBarScale();
    if (oxygen == ConfigData::playerOxygen) HideOxygenBarWithDelay();
}

void Player::TakeHitFromWater() {
    const BlockType water = currentPlayerPositionBlockWaterType;
    if (HitPlayerFromBlock(water, currentPlayerMapPoint, false)) return;
    TellAndPlaySound(SoundType::GotHitFromBlock, water);
    StunUntilGrounded();
    DoTakeHitStunnedAnimation(water);
}

// Holding jump swims upward; at the surface the avatar leaps out.
void Player::SetSwimmingJumpHeight() {
    if (ConfigData::IsBlockSwimming(currentPlayerPositionAboveBlockWaterType))
        jumpHeight = ConfigData::GetBlockJumpHeight(currentPlayerPositionBlockWaterType, ConfigData::fpsSetting,
                                                    WorldGravity(), false) *
                     SwimmingSpeed();
    else
        jumpMinHeight = ConfigData::GetBlockJumpHeight(BlockType::None, ConfigData::fpsSetting, WorldGravity(), true);
}

void Player::CapSwimmingSpeed() {
    float cap = ConfigData::swimmingFailSafeMaxYVelocity;
    if (ConfigData::ShouldCauseSwimSpeedChange(Worn(AnimationHotSpots::Shoes))) cap *= SwimmingSpeed();
    velocity.y = std::min(velocity.y, cap);
}

// The sound of swimming. Quicksand makes none.
void Player::PlaySwimmingSound() {
    const AudioManager* audio = ControllerHelper::audioManager;
    const bool isHeard = isSwimming && !isDead && audio && !audio->IsMuteAudioActive() &&
                         currentPlayerPositionBlockWaterType != BlockType::QuickSand;
    if (!isHeard) {
        if (swimAudioSource) swimAudioSource->Stop();
        return;
    }
    if (!swimAudioSource) {
        swimAudioSource = node->AddComponent<AudioSource>();
        swimAudioSource->sound = Sounds::Find("SFX/swim");
        swimAudioSource->settings.loop = true;
    }
    swimAudioSource->SetVolume(0.5f * ConfigData::sfxVolume);
    if (!swimAudioSource->IsPlaying()) swimAudioSource->Play();
}
