// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/inventory/InventoryControl.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
bool InventoryControl::CheckItemForTrading(InventoryKey) { NotBuilt("InventoryControl::CheckItemForTrading"); return {}; }
void InventoryControl::ClearTradeItemSelection(bool) { NotBuilt("InventoryControl::ClearTradeItemSelection"); }
void InventoryControl::ShowTradeOverlay(bool) { NotBuilt("InventoryControl::ShowTradeOverlay"); }
float InventoryControl::TradeOverlayHeight() const { NotBuilt("InventoryControl::TradeOverlayHeight"); return {}; }
