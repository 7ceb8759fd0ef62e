// Blocks that make one thing of another: crafting, mixing, repairing, upgrading, recycling.
#pragma once
#include <vector>

#include "model/player/InventoryKey.h"

struct ConvertItemsUI {
    static void SetConvertItemsUIValues(InventoryKey key, int conversionRate);
};

// What a machine has made flies together out of its materials, and turns into the new item. The player holds it
// already: the screen only shows it.
struct Claim {
    InventoryKey result;
    std::vector<InventoryKey> pieces;  // one for each thing that was used up
    InventoryKey before;               // stands in the result's place until then; without one it is a secret
};
void ShowCrafted(Claim claim);  // takes its time, and can't be claimed before
