// The player's deals in the auction house: each one is checked, confirmed and sent, and takes effect when the server
// agrees, even if the window has been closed by then.
#pragma once
#include "features/auctions/AuctionListing.h"

namespace AuctionDeals {
void Buy(const AuctionListing& sale);
void Fulfil(const AuctionListing& order);
void Sell();                                                 // the player picks the goods
void Order(InventoryKey item, int amount);                   // asks for the price
void TakeBack(const AuctionListing& listing, bool isOrder);  // expired, or no longer wanted
void Collect(const AuctionListing& listing, bool isOrder);   // the price of a sale, or the goods of an order
void OpenSlot(bool isForOrders);                             // by watching a video
}  // namespace AuctionDeals
