// The HUD while the player fishes: what its controls look like and do, and what is hidden.
#pragma once
#include "client/ui/hud/GameplayUI.h"

namespace FishingControls {
using Mode = MovementAndActionButtonState;

void Set(Mode mode, bool instant = false);  // Default restores everything
void AllowAction(bool isAllowed);           // strikes and landings
bool IsActionAllowed();
void HideDisplay(bool alsoControls);  // for the fight; Set(Default) ends it, too
void ShowDisplay();
}  // namespace FishingControls
