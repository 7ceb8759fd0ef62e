// The local player's progress in the intro tutorial, for screens whose buttons it restricts.
#pragma once
#include "base/Signal.h"
#include "model/player/ForcedTutorialStep.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace Tutorial {
using Step = ForcedTutorialStep;

inline bool IsIn(TutorialState state) {
    return StaticPlayer::playerData && StaticPlayer::playerData->tutorialState == state;
}
inline bool IsCompleted() { return IsIn(TutorialState::TutorialCompleted); }
inline bool IsUnderWay() { return StaticPlayer::playerData && !IsCompleted(); }
// The two phases that lead through the inventory, tap by tap.
inline bool LeadsThroughInventory() {
    return IsIn(TutorialState::TutorialPhase3) || IsIn(TutorialState::TutorialPhase4);
}
inline bool AllowsHotkeys() { return StaticPlayer::playerData && StaticPlayer::playerData->DoesTutorialAllowHotkeys(); }

inline Step currentStep = Step::END_OF_THE_ENUM;  // this one outside the tutorial
inline Signal<> stepDone;                         // makes the tutorial go on
inline void Advance() { stepDone.Call(); }
inline void Advance(Step done) {  // only if that is the current step
    if (currentStep == done) Advance();
}
}  // namespace Tutorial
