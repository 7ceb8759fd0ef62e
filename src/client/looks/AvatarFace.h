// The face that an avatar makes: the one that goes with what its body does, or one that was asked for and stays a
// while. Some faces and masks never move.
#pragma once
#include "model/config/AvatarTypes.h"

class AnimatorBrindle;
class HotSpots;

struct AvatarFace {
    AnimationNames animation = AnimationNames::FaceHappy;  // wanted now
    float seconds = 0;                                     // for which one that was asked for stays

    // The next animation of the body shows it.
    void Ask(AnimationNames wanted, float forSeconds);
    // With each animation of the body: whether it needs a new face of its own, and then that.
    bool IsNewOneDue(const AnimatorBrindle& head, AnimationNames pose, bool hasPoseChanged) const;
    void Take(AnimatorBrindle& head, AnimationNames usual);
    bool ShouldPlay(AnimatorBrindle& head) const;
    void Hold(AnimatorBrindle& head, bool isNew) const;
    void EndCall(const AnimatorBrindle* head);

    static bool CanChange(const HotSpots& worn);
    static AnimationNames UnderMask(const HotSpots& worn, AnimationNames wanted);
    static void ShowFixed(AnimatorBrindle& head, const HotSpots& worn);  // of those that never move

private:
    bool isAsked = false;   // since the last animation of the body
    bool wasHeld = false;   // at its end
    bool replaces = false;  // also what the head is to keep
};
