#pragma once
#include "model/player/InventoryKey.h"

// What an item is good for.
struct ItemInfoUI {
    static void SetItemInfoValues(InventoryKey key, bool isPreview, int blackVeilLayer);
};
