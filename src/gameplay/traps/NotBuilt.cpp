// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "gameplay/traps/Traps.h"

// clang-format off
void Traps::SyncTrap(Vector2i) { NotBuilt("Traps::SyncTrap"); }
