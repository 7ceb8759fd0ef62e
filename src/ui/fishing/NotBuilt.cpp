// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/fishing/FishingGaugeMinigameUI.h"

void FishingGaugeMinigameUI::LandButtonPressed() { NotBuilt("FishingGaugeMinigameUI::LandButtonPressed"); }
