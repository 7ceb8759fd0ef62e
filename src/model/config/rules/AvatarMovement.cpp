#include "model/config/rules/AvatarMovement.h"

#include "model/config/Avatar.h"
#include "model/config/CommonValues.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/world/BlockSet.h"

namespace {
using enum BlockType;

float JumpFactor(bool isJumpFromSwimming) {
    return isJumpFromSwimming ? ConfigData::jumpHeightFactorWhenJumpIsFromSwimming
                              : ConfigData::jumpHeightFactorWhenJumpIsFromGround;
}
bool IsStandingInPortal(BlockType current) { return current == EntrancePortal || current == PortalMineExit; }
}  // namespace

float ConfigData::GetGravityModeMultiplier(GravityMode mode, FPSSetting fps) {
    const bool is60 = fps == FPSSetting::FPS60;
    if (mode == GravityMode::Low) return is60 ? 2.089f : 2;
    if (mode == GravityMode::High) return is60 ? 0.5715f : 0.6f;
    return 1;
}

float ConfigData::GetBlockGravity(BlockType type, GravityMode mode, FPSSetting fps) {
    return GetBlockNormalGravity(type) / GetGravityModeMultiplier(mode, fps);
}

float ConfigData::GetBlockJumpHeight(BlockType type, FPSSetting fps, GravityMode mode, bool isJumpFromSwimming) {
    const float height = fps == FPSSetting::FPS60 ? GetBlockJumpHeight60FPS(type, isJumpFromSwimming)
                                                  : GetBlockNormalJumpHeight(type) * JumpFactor(isJumpFromSwimming);
    return GetGravityModeMultiplier(mode, fps) * height;
}

float ConfigData::GetBlockJumpHeight60FPS(BlockType type, bool isJumpFromSwimming) {
    return GetBlockNormalJumpHeight60FPS(type) * JumpFactor(isJumpFromSwimming);
}

float ConfigData::GetPlayerJumpMinHeight(BlockType, PlayerJumpMode jumpMode) {
    if (jumpMode == PlayerJumpMode::Rocket) return jumpMinHeightRocket;
    if (jumpMode == PlayerJumpMode::MountFlying) return jumpMinHeightMountFlying;
    return jumpMinHeight;
}

float ConfigData::GetPlayerMaxFallVelocity(BlockType type, PlayerJumpMode jumpMode) {
    const float ofBlock = GetBlockMaxFallVelocity(type);
    if (jumpMode == PlayerJumpMode::MountFlying) return std::max(ofBlock, maxFallVelocityMountFlying);
    if (jumpMode == PlayerJumpMode::Parachute) return std::max(ofBlock, maxFallVelocityParachute);
    return ofBlock;
}

float ConfigData::GetPlayerMaxFallVelocityWithoutParachute(BlockType type, AnimationNames animation, BlockType topArm,
                                                           BlockType back, bool isMountFlyingActive) {
    if (isMountFlyingActive) return GetPlayerMaxFallVelocity(type, PlayerJumpMode::MountFlying);
    const bool isFalling = animation == AnimationNames::Fall || animation == AnimationNames::FallParachute;
    if (isFalling && (IsTopArmBlockTypeParachuteJumpMode(topArm) || IsBackBlockTypeParachuteJumpMode(back)))
        return GetPlayerMaxFallVelocity(type, PlayerJumpMode::Parachute);
    return GetBlockMaxFallVelocity(type);
}

float ConfigData::GetIceSkateIceDampingMultiplier(BlockType shoes) { return IsIceSkateItem(shoes) ? 0.5f : 0; }

bool ConfigData::ShouldRollerbladesItemCauseSpecialGroundDamping(BlockType below, BlockType current) {
    return DoesBlockHaveCollider(below) || IsStandingInPortal(current);
}

float ConfigData::GetRollerbladesDampingMultiplier(BlockType shoes, BlockType below, BlockType current,
                                                   BlockType currentWater) {
    if (!IsRollerbladesItem(shoes)) return 0;
    if (currentWater != None && !IsBlockFog(currentWater)) return 0.5f;
    if (IsStandingInPortal(current)) return 0.05f;
    const bool sticks = below == GlueBlock || below == GluePlatform || below == ToffeeBlock;
    return sticks ? 1 : 0.05f;
}

float ConfigData::GetPlayerYOffset(BlockType worn) {
    static constexpr BlockSet slight{ShoesHighheelsPink, ShoesEasterRichboy, ShoesSuperHeroGreen, ShoesBouncy,
                                     ShoesBunnynator,    SuitGhost,          ShoesExcavator,      ShoesWitchHunter,
                                     SuitGhostBlue,      PantsDarkIfrit,     ShoesWinterFox,      ShoesSummerBouncy,
                                     PantsScorcher,      SuitGhostPurple,    ShoesAnubis},
        more{ShoesIceSkatesXmas17, PantsStellarScout, OverallsRobochick};
    if (slight.Contains(worn)) return 0.01f;
    if (more.Contains(worn)) return 0.02f;
    if (worn == ShoesRollerblades) return 0.03f;
    // Giants' suits, whose wearers stay raised even in death.
    return ShouldResetPlayerYOffsetWhenDying(worn) ? 0 : 0.08f;
}

bool ConfigData::ShouldUsePlayerYOffsetAnimationByAnimation(AnimationNames animation) {
    return animation == AnimationNames::Idle || animation == AnimationNames::FishingIdle;
}
