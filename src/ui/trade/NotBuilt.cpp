// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/trade/TradeScreens.h"

// clang-format off
void MultiplayerMinigameUtility::ClearMultiplayerMinigameUIVariables(bool) { NotBuilt("MultiplayerMinigameUtility::ClearMultiplayerMinigameUIVariables"); }
void TradeOverlayUI::ItemsDroppedOrTrashed(InventoryKey) { NotBuilt("TradeOverlayUI::ItemsDroppedOrTrashed"); }
void TradeUIUtility::CancelTrade(bool, bool) { NotBuilt("TradeUIUtility::CancelTrade"); }
void TradeUIUtility::ClearUITradeVariables() { NotBuilt("TradeUIUtility::ClearUITradeVariables"); }
void VendorUI::SetVendorUIValues(Vector2i, WorldItem, BlockType) { NotBuilt("VendorUI::SetVendorUIValues"); }
