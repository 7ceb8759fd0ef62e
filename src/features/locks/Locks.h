// Whose land it is: locks with their rights, doors, portals, and robots that keep a world's rules.
#pragma once
#include "model/player/InventoryKey.h"

struct CompressWorldLockUI {
    static void SetCompressWorldLockUIValues(InventoryKey lock, bool compress);
};
