// Fixed values of avatars: reach, feel, health, and the palettes of skin and eyebrows. Values that designers tune are
// in CommonValues.h.
#pragma once
#include <array>

#include "model/config/AvatarTypes.h"
#include "model/config/Tint.h"

namespace ConfigData {
// --- Touching, in scene units
inline constexpr float playerMaxTouchDistance = 0.16f, playerMaxTouchXAxelDistance = 0.08f,
                       playerMaxTouchXAxelDistanceAIEnemy = 0.12f, playerMaxTouchXAxelDistanceLaboratoryBoss = 0.16f,
                       playerMaxTouchXAxelDistanceNetherBossWraith = 0.16f, vortexPortalActivateDistance = 0.14f;

// --- Movement
inline constexpr float playerJumpDodgeCornerCorrectionFactor = 0.5f, playerJumpDodgeCornerMovementSpeed = 0.03f;
inline constexpr float jumpHeightFactorWhenJumpIsFromGround = 1, maxXVelocity = 9;
inline constexpr float pinballRandomizeValue = 0.1f, elasticBounceMaxX = 0.3f, elasticBounceMaxY = 0.7f,
                       swimmingFailSafeMaxYVelocity = 0.51f, playerHitOtherPlayerVelocityChangeSpeed = 1.2f,
                       playerHitOtherPlayerVelocityMax = 0.3f, blockShakeFactor = 1.1f;

// --- Health and breath; times in seconds
inline constexpr float playerHealthReviveTime = 3, playerHideHealthBarTime = 2, playerHideOxygenBarTime = 2,
                       playerIsDeadBackupTimerCheck = 2.5f, criticalDamageMultiplier = 2,
                       summerHammerDamageMultiplierForEventItem = 2;
inline constexpr float playerOxygen = 10, oxygenRegenerationSpeed = 5, oxygenConsumptionSpeed = 1.15f,
                       oxygenTakeHitFromWaterCooldownTime = 1, takeHitFromInstaDamageWaterCooldownTime = 1,
                       takeHitFromInstaDamageBlockCooldownTime = 0.2f;

// --- Looks
inline constexpr float playerSkinColorByWeaponTime = 10, playerInvertedControlsTime = 10, keepFaceExpressionOnTime = 4,
                       playerSlowWalkAnimationSpeedMultiplier = 0.75f,
                       playerSlowSlowWalkAnimationSpeedMultiplier = 0.6f;
inline constexpr auto forceKeepHeadAnimationWhenPlayerHitPointIsTooFar = AnimationNames::Fall,
                      playerHeadAnimationWhenMaskShouldNotChangeIt = AnimationNames::FaceContent,
                      resetAnimationBeforeIdle = AnimationNames::IdleReset;
inline constexpr float playerXPBarWidthScaleTiny = 0.56f, playerXPBarWidthScaleSmall = 0.8f,
                       playerXPBarWidthScaleMedium = 1.15f, playerXPBarWidthScaleLarge = 1.43f,
                       actionButtonsInactiveAlphaInTutorial = 0.5f;

// --- Things in the air, in scene units a second
inline constexpr float spiritMoveSpeed = 0.25f, spiritRotationSpeed = 2, snowflakeFallSpeed = 0.25f,
                       floatingHeartAscendSpeed = 0.25f, chineseNewYearLanternAscendSpeed = 0.15f,
                       blueParticleVelocity = 0.45f;

// --- Tints
inline constexpr HueSaturationBrightnessTint defaultEyebrowsHueSatBright, defaultSkinHueSatBright;
inline constexpr int defaultSkinColorIndex = 7;
inline constexpr int normalPlayerSkinColorSettingsAmount = 15;  // the others come with items
extern const std::array<HueSaturationBrightnessTint, 39> eyebrowsHueSatBrightValues, skinHueSatBrightValues;
}  // namespace ConfigData
