// How blocks, worn items and the world's gravity change the way an avatar moves. Heights and speeds depend on whether
// physics runs at 30 or 60 steps a second.
#pragma once
#include "model/config/AvatarTypes.h"
#include "model/config/Device.h"
#include "model/config/ItemTypes.h"
#include "model/config/rules/BlockSets.h"
#include "model/world/WorldEnums.h"

namespace ConfigData {
#include "model/config/rules/AvatarMovement.def"

// --- Gravity and jumps
float GetGravityModeMultiplier(GravityMode mode, FPSSetting fps);
float GetBlockGravity(BlockType type, GravityMode mode, FPSSetting fps);
float GetBlockJumpHeight(BlockType type, FPSSetting fps, GravityMode mode, bool isJumpFromSwimming);
float GetBlockJumpHeight60FPS(BlockType type, bool isJumpFromSwimming);  // before the world's gravity
float GetPlayerJumpMinHeight(BlockType type, PlayerJumpMode jumpMode);

// --- Falling: speeds are negative, so the greater one is the slower fall
float GetPlayerMaxFallVelocity(BlockType type, PlayerJumpMode jumpMode);
float GetPlayerMaxFallVelocityWithoutParachute(BlockType type, AnimationNames animation, BlockType topArm,
                                               BlockType back, bool isMountFlyingActive);

// --- Skates: factors on the ground damping of the block below
inline float GetIceSkateItemSpecialRunSpeed(BlockType) { return 2.4f; }
float GetIceSkateIceDampingMultiplier(BlockType shoes);
bool ShouldRollerbladesItemCauseSpecialGroundDamping(BlockType below, BlockType current);
float GetRollerbladesDampingMultiplier(BlockType shoes, BlockType below, BlockType current, BlockType currentWater);

// --- How far the avatar's picture is raised, in scene units
float GetPlayerYOffset(BlockType worn);
inline bool ShouldResetPlayerYOffsetWhenDying(BlockType worn) { return !IsLargeSuit(worn); }
bool ShouldUsePlayerYOffsetAnimationByAnimation(AnimationNames animation);

// --- The slots whose items matter for skating and jumping
constexpr AnimationHotSpots GetPlayerIceSkatesHotSpot() { return AnimationHotSpots::Shoes; }
constexpr AnimationHotSpots GetPlayerContinuesJumpingAnimationHotSpot() { return AnimationHotSpots::Shoes; }
constexpr AnimationHotSpots GetPlayerJumpModeAnimationHotSpot() { return AnimationHotSpots::Back; }
}  // namespace ConfigData
