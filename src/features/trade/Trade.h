// Trades between two players in one world: each offers stacks, byte coins or the world's key, both lock, both confirm,
// and the server swaps the goods.
#pragma once
#include <string>

#include "base/Vectors.h"
#include "model/player/InventoryKey.h"

namespace TradeUIUtility {
void RequestTrade(const std::string& partnerId, bool isWorldTradeRequest);
void CancelTrade(bool calledByOnDestroy, bool itemMismatchOnConfirm);
void ClearUITradeVariables();
void OfferWorldKey(Vector2i lock);  // the owner picks a player to trade the whole world with

// --- For the inventory, which is shown between the offers
bool IsOpen();
bool TakesTap(InventoryKey item);  // whether a tap on that item was meant for the trade
int Offered(InventoryKey item);    // to be subtracted in its slot
int OfferedCoins();
void ForgetSelection();
void ShowPanels(bool show);  // hidden with the drawer when a screen covers everything
void ItemsAreGone(InventoryKey item);
}  // namespace TradeUIUtility
