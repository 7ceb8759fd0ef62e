// What the auction house's other sources need of its window.
#pragma once

namespace AuctionHouseWindow {
void Refresh();                          // after something was bought, sold or taken back
void ShowCounts(int sales, int orders);  // of the player's own listings that need attention
}  // namespace AuctionHouseWindow
