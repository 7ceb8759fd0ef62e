// The fight on the screen.
#pragma once
#include "model/requests/MinigameRequests.h"
#include "model/world/BlockType.h"

namespace Gauge {
void Open(BlockType fish, BlockType rod);
void Close();
void LandButtonPressed();
OutgoingMessages::FishingGauge Report();  // of the last fight
}  // namespace Gauge
