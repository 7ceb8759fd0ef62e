// Buttons that lead to other screens.
#pragma once
#include "client/ui/framework/Screen.h"
#include "engine/ui/Button.h"

// While nobody has built its screen, the entry is dark and does nothing; it wakes by itself once there is one. Answers
// whether it is awake.
inline bool DimUnlessBuilt(Button* entry, Screen leadsTo) { return entry->interactable = Screens::IsBuilt(leadsTo); }
