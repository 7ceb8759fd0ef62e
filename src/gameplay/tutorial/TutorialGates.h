// Where the local player stands in the intro tutorial, for those whose buttons it holds back.
#pragma once
#include "gameplay/tutorial/TutorialHelperAnimationsLogic.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"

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

inline Step CurrentStep() { return TutorialHelperAnimationsLogic::GetCurrentForcedTutorialStep(); }
inline void Advance() { TutorialHelperAnimationsLogic::AdvanceForcedStep(CurrentStep()); }
}  // namespace Tutorial
