// The auction house's window, as its deals see it.
#pragma once

namespace AuctionHouseWindow {
void Refresh();                          // something has been bought, sold or taken back
void ShowCounts(int sales, int orders);  // of one's own that wait for their owner
}  // namespace AuctionHouseWindow
