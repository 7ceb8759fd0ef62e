#pragma once
#include "player/record/InventoryKey.h"

struct CompressWorldLockUI {
    static void SetCompressWorldLockUIValues(InventoryKey lock, bool compress);
};
