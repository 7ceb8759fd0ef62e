#pragma once
#include "model/player/InventoryKey.h"

struct CompressWorldLockUI {
    static void SetCompressWorldLockUIValues(InventoryKey lock, bool compress);
};
