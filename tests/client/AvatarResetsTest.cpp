// Which parts of its state an avatar keeps when it is reset. All fields are changed first, and those that still have
// the changed value afterwards are listed. A new field in PlayerState.h must be added here, or this file doesn't
// compile.
#include "base/Text.h"
#include "client/avatar/Player.h"
#include "tests/client/AvatarScene.h"

namespace {
using Changed = std::vector<std::pair<std::string, std::function<bool()>>>;

template <class Value>
constexpr bool isPlain = std::is_arithmetic_v<Value> || std::is_enum_v<Value> || std::is_same_v<Value, Vector2> ||
                         std::is_same_v<Value, Vector2i> || std::is_same_v<Value, DateTime>;

template <class Value>
Value Different(Value value) {
    if constexpr (std::is_same_v<Value, bool>)
        return !value;
    else if constexpr (std::is_enum_v<Value>)
        return Value(int(value) == 1 ? 2 : 1);
    else if constexpr (std::is_same_v<Value, Vector2>)
        return value + Vector2{0.125f, 0.125f};
    else if constexpr (std::is_same_v<Value, Vector2i>)
        return value + Vector2i{1, 0};
    else if constexpr (std::is_same_v<Value, DateTime>)
        return DateTime::UtcNow().AddDays(1);
    else
        return Value(value == 1 ? 2 : 1);
}

template <class Value>
void Change(Changed& changed, const std::string& name, Value& value) {
    if constexpr (isPlain<Value>) {
        const Value other = Different(value);
        value = other;
        changed.emplace_back(name, [&value, other] { return value == other; });
    }
}

template <class... Values>
void ChangeAll(Changed& changed, const char* names, Values&... values) {
    const std::vector<std::string> each = Split(names, ',');
    std::size_t next = 0;
    (Change(changed, std::string(Trim(each.at(next++))), values), ...);
}

#define FIELDS(State, ...)                                 \
    {                                                      \
        auto& [__VA_ARGS__] = static_cast<State&>(player); \
        ChangeAll(changed, #__VA_ARGS__, __VA_ARGS__);     \
    }

Changed ChangeAllFields(Player& player) {
    Changed changed;
    FIELDS(PlayerIdentityState, isLocalPlayer, isAwakeDone, isStartDone, myPlayerData, ownPlayerData, wrapper,
           wrapperDirectionScale, uiWrapper, playerCharacterController2D, playerLegsAnimator, playerTorsoAnimator,
           playerHeadAnimator, playerTopArmAnimator)
    FIELDS(PlayerButtonState, leftButton, leftButtonDown, leftButtonUp, rightButton, rightButtonDown, rightButtonUp,
           jumpButton, jumpButtonDown, jumpButtonUp, useButton, useKeyReach, fishingLeftButton, fishingRightButton,
           shouldActivateJumpButtonFlags, bananaFarmTimeCounter)
    FIELDS(PlayerTouchState, shouldCheckDoAction, shouldCheckDoActionMultiple, shouldCheckDoActionMultipleTouchesFlag,
           doMultitouchActionTimeCounter, wrenchTouchIsDone, wiringTouchIsDone, cooldownToUseFistMultiplier)
    FIELDS(PlayerFacingState, lastPlayerDirection, directionWrapperLocalPosition, rotatingTopArm, rotatingTopArmAngle,
           isForceTopArmRotateDone, topArmItem)
    FIELDS(PlayerMovementTuning, gravity, runSpeed, groundDamping, inAirDamping, airResistance, maxFallVelocity,
           jumpNormalHeight, jumpMinHeight)
    FIELDS(PlayerMovementState, velocity, normalizedHorizontalSpeed, lastNormalizedHorizontalSpeed, lastFrameVelocityY,
           runSpeedPoisonedMultiplier, animationSpeedPoisonedMultiplier, isFirstStartFallDone, doMoveAnimationFlag,
           jumpMode, isContinuesJumpingActivated, jumpHeight, jumpCounter, isJumpLanding, isDoubleJumpFirstJumpDone,
           isTripleJumpFirstJumpDone, isTripleJumpSecondJumpDone, cooldownCounterToForceQuitJumpWhenHeaded,
           canUseRocket, isRocketActive, isRocketDeactivatedByEmptyFuel, rocketFuel, rocketFuelRegenerationCooldown,
           rocketHeightIncreaseSpeed, canUseMountFlying, isMountFlyingActive, mountFlyingHeightIncreaseSpeed,
           isStunnedBeforeGrounded, isStunnedBeforeTime, resetStunnedBeforeGroundedFixedStepCounter,
           resetStunnedBeforeTimeFixedStepCounter, didTakeVelocityChangeFromHit, velocityChangeFromHitDirection,
           velocityChangeFromHit, velocityChangeFromHitMax, playerHitOtherPlayerVelocityChangeSpeed,
           lastStrikerPosition)
    FIELDS(PlayerBounceState, bounceSphereFromBlock, bounceSphereFromAIEnemy, shouldPlayBounceAudio, bouncedFrom)
    FIELDS(PlayerSurroundings, currentPlayerMapPoint, currentPlayerAboveMapPoint, currentPlayerAboveWaterMapPoint,
           currentPlayerRightMapPoint, currentPlayerBelowMapPoint, currentPlayerLeftMapPoint,
           currentPlayerPositionBlockType, currentPlayerPositionBlockWaterType, currentPlayerPositionAboveBlockType,
           currentPlayerPositionAboveBlockWaterType, currentPlayerPositionRightBlockType,
           currentPlayerPositionBelowBlockType, currentPlayerPositionLeftBlockType, lastPlayerWaterMapPoint,
           lastPlayerDoorMapPoint, lastPlayerPositionBlockWaterType, lastPlayerPositionDoorBlockType)
    FIELDS(PlayerReportState, currentServerPlayerMapPoint, previousServerPlayerMapPoint, previousLocalPlayerMapPoint,
           lastAnimation, lastDirection, justWarped, battleStateInLastMapPoint)
    FIELDS(PlayerTileInteractionState, cooldownCounterToActivateBlockInteraction, doBlocksNeedInputAfterReserved,
           reservedMapPointWhenBlocksNeedInput, isPressurePadActive, pressurePadMapPoint,
           lastCheckedPressurePadMapPoint, nearEnoughProximitySensors, lastCheckedProximitySensorMapPointActivate,
           lastCheckedProximitySensorMapPointDeactivate, hasStartedRaceLocally, raceStartTime)
    FIELDS(PlayerPortalState, isWarping, isPortalAnimationActive, portalAnimationType, portalAnimationProgress,
           portalAnimationTargetMapPointScaleOutInToCurrentWorld, nextAllowedGoInPortalAudioTicks,
           lastMapPointInVortexPortal)
    FIELDS(PlayerLifeState, isDead, isWaitingDeath, waitingRespawn, isResetDoneAfterDyingAnimation, allowedToResurrect,
           isDeadTimeCounter, nextAllowedDieCloudAudioTicks, respawnMapPoint, resurrectRoutine,
           deathByColliderInColliderTimeCounter, shouldDoSpecialDying, specialDyingType, specialDyingAnimation,
           specialDyingTimer, specialDyingFrameIndex, specialDyingSpriteRenderer, hitFromBlockBlockType,
           hitFromBlockMapPoint, isTakeHitNotStunned, cooldownCounterToChangeColorTakeHitNotStunned,
           takeHitNotStunnedChangeColorCounter, takeHitHelperSetPlayerAllHueSatBrightToNormalFlag, hitEffectAnimations,
           hitEffectAnimationsIndex)
    FIELDS(PlayerBreathState, isSwimming, isInFog, oxygen, oxygenTakeHitFromWaterCooldown,
           takeHitFromInstaDamageWaterCooldown, takeHitFromInstaDamageBlockCooldown, isSubAquaticPerkActive,
           swimAudioSource)
    FIELDS(PlayerBarState, healthBar, oxygenBar)
    FIELDS(PlayerEffectState, playerPoisonedCooldown, isInvertedControls, isSkinColorByWeapon, invertedControlsEndTime,
           skinColorByWeaponEndTime, shouldDoLevelUpEffects, shouldDoLevelUpEffectsNewLevel,
           shouldDoLevelUpEffectsDelayCounter, effects, backEffect)
    FIELDS(PlayerToolState, wrench, throwBlocks, throwBlocksIndex, throwBlockTargetPosition, throwBlockBlockType,
           throwBlockSelectedTool)
    FIELDS(PlayerFishingState, fishingState, fishingLine)
    FIELDS(PlayerAppearanceState, looks, didTorsoChangeAnimation, skipFirstFallPlayerDust, wantedFace,
           currentPlayerSortingLayerType, playerRenderOrderLevel, activeSpeechBubble, speechBubbleTimer,
           playerOverheadNotification, overheadNotificationTimer)
    return changed;
}
#undef FIELDS

class AvatarResets : public AvatarScene {
protected:
    // After the reset the avatar stands still for a moment, which sets the fields that change in every step.
    std::string KeptBy(const std::function<void()>& reset) {
        const Changed changed = ChangeAllFields(*player);
        player->isLocalPlayer = player->isAwakeDone = player->isStartDone = true;
        reset();
        Run(0.1f);
        std::string kept;
        for (const auto& [name, isKept] : changed)
            if (isKept()) kept += name + " ";
        return kept;
    }
};
}  // namespace

TEST_F(AvatarResets, ANewWorldKeepsOnlyTheseFields) {
    EXPECT_EQ(KeptBy([&] { player->ResetForPlayerPool(); }),
              "lastPlayerDirection lastNormalizedHorizontalSpeed isFirstStartFallDone jumpCounter "
              "rocketHeightIncreaseSpeed canUseMountFlying mountFlyingHeightIncreaseSpeed "
              "resetStunnedBeforeGroundedFixedStepCounter resetStunnedBeforeTimeFixedStepCounter "
              "velocityChangeFromHitDirection velocityChangeFromHit velocityChangeFromHitMax "
              "playerHitOtherPlayerVelocityChangeSpeed lastStrikerPosition bouncedFrom lastDirection "
              "doBlocksNeedInputAfterReserved reservedMapPointWhenBlocksNeedInput hasStartedRaceLocally "
              "raceStartTime portalAnimationType portalAnimationProgress "
              "portalAnimationTargetMapPointScaleOutInToCurrentWorld nextAllowedGoInPortalAudioTicks "
              "isResetDoneAfterDyingAnimation isDeadTimeCounter nextAllowedDieCloudAudioTicks respawnMapPoint "
              "specialDyingType "
              "specialDyingAnimation takeHitHelperSetPlayerAllHueSatBrightToNormalFlag "
              "hitEffectAnimationsIndex invertedControlsEndTime skinColorByWeaponEndTime "
              "shouldDoLevelUpEffectsNewLevel "
              "shouldDoLevelUpEffectsDelayCounter throwBlocksIndex "
              "throwBlockTargetPosition throwBlockBlockType throwBlockSelectedTool "
              "currentPlayerSortingLayerType ");
}

TEST_F(AvatarResets, ARespawnKeepsOnlyTheseFields) {
    EXPECT_EQ(KeptBy([&] { player->ResetFunctionalityLocal(here, false); }),
              "lastPlayerDirection lastNormalizedHorizontalSpeed isFirstStartFallDone jumpMode "
              "isContinuesJumpingActivated jumpCounter rocketFuel rocketFuelRegenerationCooldown "
              "rocketHeightIncreaseSpeed canUseMountFlying mountFlyingHeightIncreaseSpeed "
              "resetStunnedBeforeGroundedFixedStepCounter resetStunnedBeforeTimeFixedStepCounter "
              "velocityChangeFromHitDirection velocityChangeFromHit velocityChangeFromHitMax "
              "playerHitOtherPlayerVelocityChangeSpeed lastStrikerPosition bouncedFrom lastDirection "
              "doBlocksNeedInputAfterReserved reservedMapPointWhenBlocksNeedInput hasStartedRaceLocally "
              "raceStartTime portalAnimationType portalAnimationProgress "
              "portalAnimationTargetMapPointScaleOutInToCurrentWorld nextAllowedGoInPortalAudioTicks "
              "isResetDoneAfterDyingAnimation allowedToResurrect isDeadTimeCounter nextAllowedDieCloudAudioTicks "
              "respawnMapPoint "
              "specialDyingType specialDyingAnimation takeHitHelperSetPlayerAllHueSatBrightToNormalFlag "
              "hitEffectAnimationsIndex isInvertedControls isSkinColorByWeapon invertedControlsEndTime "
              "skinColorByWeaponEndTime shouldDoLevelUpEffects "
              "shouldDoLevelUpEffectsNewLevel throwBlocksIndex "
              "throwBlockTargetPosition throwBlockBlockType throwBlockSelectedTool fishingState "
              "currentPlayerSortingLayerType ");
}
