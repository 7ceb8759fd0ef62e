// Trades between two players in one world: each lays stacks, byte coins or the world's key on the table, both lock,
// both confirm, and the server swaps the goods.
#pragma once
#include <string>

#include "base/Vectors.h"
#include "model/player/InventoryKey.h"

namespace TradeUIUtility {
void RequestTrade(const std::string& partnerId, bool isWorldTradeRequest);
void CancelTrade(bool calledByOnDestroy, bool itemMismatchOnConfirm);
void ClearUITradeVariables();
void OfferWorldKey(Vector2i lock);  // the owner picks a player to trade the whole world with

// --- For the inventory, beside which the offers stand
bool IsOpen();
bool TakesTap(InventoryKey item);  // whether a tap on that item was meant for the trade
int Offered(InventoryKey item);    // what its slot shows less
int OfferedCoins();
void ForgetSelection();
void ShowPanels(bool show);  // they go with the drawer, when a screen covers all
void ItemsAreGone(InventoryKey item);
}  // namespace TradeUIUtility
