// Traps with their beams and projectiles, and the fog of dark worlds. Traps strike in cycles, by the world controller's
// count of fixed steps.
#pragma once
#include "base/Vectors.h"

namespace Traps {
void InstantiateFogOfWar();
void UpdateFogOfWarByPlayerMapPoint(Vector2i mapPoint);
}  // namespace Traps
