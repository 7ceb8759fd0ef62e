// Who owns land, and what is allowed there: locks with their rights, doors, portals, and robots for a world's rules.
#pragma once
#include "model/player/InventoryKey.h"

struct CompressWorldLockUI {
    static void SetCompressWorldLockUIValues(InventoryKey lock, bool compress);
};
