// What hurts by the clock, beams and projectiles, and the fog that hides it.
#pragma once
#include "base/Vectors.h"

// Traps strike in cycles, by the world controller's count of fixed steps.
namespace Traps {
void SyncTrap(Vector2i mapPoint);  // it finds its place in the cycle anew

void InstantiateFogOfWar();
void UpdateFogOfWarByPlayerMapPoint(Vector2i mapPoint);
}  // namespace Traps
