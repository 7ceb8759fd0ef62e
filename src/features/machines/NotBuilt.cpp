#include "base/NotBuilt.h"

#include "features/machines/Machines.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void ConvertItemsUI::SetConvertItemsUIValues(InventoryKey, int) { NotBuilt("ConvertItemsUI::SetConvertItemsUIValues"); }
