#include "client/looks/AvatarFace.h"

#include "client/looks/AnimatorBrindle.h"
#include "model/config/Avatar.h"
#include "model/config/rules/Faces.h"
#include "model/player/HotSpots.h"

using enum AnimationHotSpots;

void AvatarFace::Ask(AnimationNames wanted, float forSeconds) {
    animation = wanted;
    seconds = forSeconds;
    isAsked = replaces = true;
}

bool AvatarFace::IsNewOneDue(const AnimatorBrindle& head, AnimationNames pose, bool hasPoseChanged) const {
    if (isAsked) return false;
    const bool hasHeldOneEnded = wasHeld && head.CanOverrideAnimation();
    const bool isTooFarOver = head.GetNotNearEnoughFaceAnimationIsOn() && (pose != AnimationNames::Idle || !wasHeld);
    return hasPoseChanged || hasHeldOneEnded || isTooFarOver;
}
void AvatarFace::Take(AnimatorBrindle& head, AnimationNames usual) {
    animation = usual;
    seconds = 0;
    replaces = false;
    head.SetNotNearEnoughFaceAnimationIsOn(false);
}

bool AvatarFace::ShouldPlay(AnimatorBrindle& head) const { return head.ShouldPlay(animation, replaces, false); }
void AvatarFace::Hold(AnimatorBrindle& head, bool isNew) const {
    if (isAsked && (isNew || head.IsSameAnimation(animation))) head.SetKeepThisAnimationOnCooldownCounter(seconds);
}
void AvatarFace::EndCall(const AnimatorBrindle* head) {
    isAsked = false;
    wasHeld = head && !head->CanOverrideAnimation();
}

bool AvatarFace::CanChange(const HotSpots& worn) {
    return ConfigData::ShouldChangeHeadAnimationByFace(worn[Face]) &&
           ConfigData::ShouldChangeHeadAnimationByMask(worn[Mask]);
}
AnimationNames AvatarFace::UnderMask(const HotSpots& worn, AnimationNames wanted) {
    return ConfigData::GetSpecialAnimationByFaceAndMask(worn[Face], worn[Mask], wanted);
}
void AvatarFace::ShowFixed(AnimatorBrindle& head, const HotSpots& worn) {
    constexpr AnimationNames still = ConfigData::playerHeadAnimationWhenMaskShouldNotChangeIt;
    if (head.ShouldPlay(still, true, false)) head.Play(UnderMask(worn, still));
}
