// What one does in the auction house: each step is checked, confirmed, sent, and booked when the server says yes, also
// for a window that has closed meanwhile.
#pragma once
#include "features/auctions/AuctionListing.h"

namespace AuctionDeals {
void Buy(const AuctionListing& sale);
void Fulfil(const AuctionListing& order);
void Sell();                                                 // from the inventory
void Order(InventoryKey item, int amount);                   // it waits in the picker for its price
void TakeBack(const AuctionListing& listing, bool isOrder);  // nobody wanted it, or one thinks better of it
void Collect(const AuctionListing& listing, bool isOrder);   // its price, or what was brought
void OpenSlot(bool isForOrders);                             // for a video
}  // namespace AuctionDeals
