#pragma once
#include "player/record/InventoryKey.h"

struct ConvertItemsUI {
    static void SetConvertItemsUIValues(InventoryKey key, int conversionRate);
};
