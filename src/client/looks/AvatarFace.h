// The face that an avatar makes: the one that goes with what its body does, or one that was asked for and stays a
// while. Some faces and masks never move.
#pragma once
#include "model/config/AvatarTypes.h"

class AnimatorBrindle;
class HotSpots;

struct AvatarFace {
    AnimationNames animation = AnimationNames::FaceHappy;  // wanted now
    float seconds = 0;                                     // for how long a requested one stays

    // Requests a face, which the next animation of the body shows.
    void Ask(AnimationNames wanted, float forSeconds);
    // Called with each animation of the body: whether it needs a new face of its own, and then to set that.
    bool IsNewOneDue(const AnimatorBrindle& head, AnimationNames pose, bool hasPoseChanged) const;
    void Take(AnimatorBrindle& head, AnimationNames usual);
    bool ShouldPlay(AnimatorBrindle& head) const;
    void Hold(AnimatorBrindle& head, bool isNew) const;
    void EndCall(const AnimatorBrindle* head);

    static bool CanChange(const HotSpots& worn);
    static AnimationNames UnderMask(const HotSpots& worn, AnimationNames wanted);
    static void ShowFixed(AnimatorBrindle& head, const HotSpots& worn);  // for faces and masks that never move

private:
    bool isAsked = false;   // since the last animation of the body
    bool wasHeld = false;   // at the last EndCall
    bool replaces = false;  // even a face that the head is to keep
};
