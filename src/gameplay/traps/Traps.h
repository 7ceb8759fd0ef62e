// Traps strike in cycles, by the world controller's count of fixed steps.
#pragma once
#include "base/Vectors.h"

namespace Traps {
void SyncTrap(Vector2i mapPoint);  // it finds its place in the cycle anew
}
