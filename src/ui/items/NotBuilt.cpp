#include "base/NotBuilt.h"

#include "ui/items/ItemInfoUI.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void ItemInfoUI::SetItemInfoValues(InventoryKey, bool, int) { NotBuilt("ItemInfoUI::SetItemInfoValues"); }
