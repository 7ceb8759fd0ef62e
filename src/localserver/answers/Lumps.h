// A lump whose puzzle a lost connection has interrupted is in the inventory among others of its kind. One of them must
// stay there until the puzzle is finished: otherwise friends could start it again with the full time.
#pragma once
#include "model/player/InventoryKey.h"

class Session;

// Whether the player can give away that many. If only an interrupted puzzle is in the way, the player is told.
bool MayPartWith(Session& session, InventoryKey key, int amount);
