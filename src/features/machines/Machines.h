// Machines that turn items into others: crafting, mixing, repairing, upgrading, recycling.
#pragma once
#include <vector>

#include "model/player/InventoryKey.h"

struct ConvertItemsUI {
    static void SetConvertItemsUIValues(InventoryKey key, int conversionRate);
};

// Shows how the materials fly together and turn into the new item. The player already has it by then.
struct Claim {
    InventoryKey result;
    std::vector<InventoryKey> pieces;  // one for each thing that was used up
    InventoryKey before;               // shown in place of the result until then; none: an unknown item
};
void ShowCrafted(Claim claim);  // slowly; it can't be claimed earlier
