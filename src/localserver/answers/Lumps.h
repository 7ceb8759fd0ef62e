// A lump whose picture a lost connection has cut off lies among the others of its kind. It stays with its player until
// the picture is finished: or friends would get a new one for it, with all the time.
#pragma once
#include "model/player/InventoryKey.h"

class Session;

// Whether he holds so many that he may part with. When it is only for a begun lump, he reads why not.
bool MayPartWith(Session& session, InventoryKey key, int amount);
