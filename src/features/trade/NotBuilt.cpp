#include "base/NotBuilt.h"

#include "features/trade/Trade.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
TradeBubble* TradeBubble::GetAvailable() { NotBuilt("TradeBubble::GetAvailable"); return nullptr; }
void TradeBubble::Hide(bool forced) { NotBuilt("TradeBubble::Hide"); }
void TradeBubble::Show(Player& asking, const std::string& playerId) { NotBuilt("TradeBubble::Show"); }
void TradeBubble::TimeIsUp() { NotBuilt("TradeBubble::TimeIsUp"); }
void TradeOverlayUI::ItemsDroppedOrTrashed(InventoryKey) { NotBuilt("TradeOverlayUI::ItemsDroppedOrTrashed"); }
void TradeUIUtility::CancelTrade(bool, bool) { NotBuilt("TradeUIUtility::CancelTrade"); }
void TradeUIUtility::ClearUITradeVariables() { NotBuilt("TradeUIUtility::ClearUITradeVariables"); }
void TradeUIUtility::ShowExchange(const std::string&, const std::string&, const std::vector<InventoryKey>&, const std::vector<InventoryKey>&) { NotBuilt("TradeUIUtility::ShowExchange"); }
void TradeUIUtility::OfferWorldKey(Vector2i) { NotBuilt("TradeUIUtility::OfferWorldKey"); }
