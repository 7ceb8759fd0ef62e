// How an avatar's body animations depend on what it wears and holds.
#pragma once
#include "model/config/AvatarTypes.h"
#include "model/config/rules/BlockSets.h"

namespace ConfigData {
#include "model/config/rules/AvatarAnimations.def"

bool IsMoveAnimation(AnimationNames animation);
// Whether the arm keeps holding the weapon during the animation.
bool ShouldChangeToHoldGunAnimation(AnimationNames animation);
inline bool ShouldChangeToHoldMeleeHeavyAnimation(AnimationNames animation) {
    return ShouldChangeToHoldGunAnimation(animation);
}
inline bool ShouldChangeToHoldMeleeArcaneAnimation(AnimationNames animation) {
    return ShouldChangeToHoldGunAnimation(animation);
}
bool ShouldPlayBackAnimation(BlockType back, AnimationNames animation);
// Some wearables play another part of their animation for each expression: the frame where that part begins or ends.
std::int32_t GetIndexForMultiLoopWearableAnimation(BlockType wearable, bool isStart, AnimationNames face,
                                                   std::int32_t length);
}  // namespace ConfigData
