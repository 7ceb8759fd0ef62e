// The fight with a fish on the hook.
#pragma once

namespace FishingGaugeMinigameUI {
void LandButtonPressed();  // nothing while the screen isn't there
}
