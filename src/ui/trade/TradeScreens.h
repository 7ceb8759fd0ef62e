// Trades between players, vendors and the auction house, as others see them.
#pragma once
#include "player/record/InventoryKey.h"
#include "world/items/WorldItemBase.h"

namespace TradeUIUtility {
void CancelTrade(bool calledByOnDestroy, bool itemMismatchOnConfirm);
void ClearUITradeVariables();
}  // namespace TradeUIUtility
namespace MultiplayerMinigameUtility {
void ClearMultiplayerMinigameUIVariables(bool clearOpponentUIData);
bool DoesLocalPlayerRequireCardGameIcon();
}  // namespace MultiplayerMinigameUtility

struct TradeOverlayUI {
    static void ItemsDroppedOrTrashed(InventoryKey key);  // they are offered no more
};
struct VendorUI {
    static void SetVendorUIValues(Vector2i mapPoint, WorldItem vendor, BlockType block);  // altars have no record
};
struct AuctionHouseUI {
    inline static Vector2i currentMapPoint;
};
