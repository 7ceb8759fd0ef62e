#include "base/NotBuilt.h"

#include "features/traps/Traps.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Traps::InstantiateFogOfWar() { NotBuilt("Traps::InstantiateFogOfWar"); }
void Traps::UpdateFogOfWarByPlayerMapPoint(Vector2i mapPoint) { NotBuilt("Traps::UpdateFogOfWarByPlayerMapPoint"); }
void Traps::SyncTrap(Vector2i) { NotBuilt("Traps::SyncTrap"); }
