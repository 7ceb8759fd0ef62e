// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "gameplay/tutorial/TutorialHelperAnimationsLogic.h"
#include "player/record/InventoryKey.h"

// clang-format off
void TutorialHelperAnimationsLogic::InventoryItemButtonClicked(InventoryKey) { NotBuilt("TutorialHelperAnimationsLogic::InventoryItemButtonClicked"); }
void TutorialHelperAnimationsLogic::SetUpStep() { NotBuilt("TutorialHelperAnimationsLogic::SetUpStep"); }
