// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "player/avatar/Player.h"
#include "player/avatar/remote/NetworkPlayers.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
bool NetworkPlayers::HitSpirit(Vector2, Vector2i, BlockType, WorldRandomEventType) { NotBuilt("NetworkPlayers::HitSpirit"); return {}; }
bool NetworkPlayers::HitSpiritByButton(PlayerDirection, Vector2, Vector2i, Vector2i, BlockType, WorldRandomEventType) { NotBuilt("NetworkPlayers::HitSpiritByButton"); return {}; }
