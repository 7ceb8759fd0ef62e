// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "player/avatar/Player.h"
#include "player/avatar/remote/NetworkPlayers.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
