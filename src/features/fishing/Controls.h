// The display while the player fishes: what its controls look like and do, and what steps aside for them.
#pragma once
#include "client/ui/hud/GameplayUI.h"

namespace FishingControls {
using Mode = MovementAndActionButtonState;

void Set(Mode mode, bool instant = false);  // Default gives everything back
void AllowAction(bool isAllowed);           // strikes and landings
bool IsActionAllowed();
void HideDisplay(bool alsoControls);  // for the fight; what is Default again shows it, too
void ShowDisplay();
}  // namespace FishingControls
