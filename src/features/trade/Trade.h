#pragma once
#include <string>
#include <vector>

#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "player/record/InventoryKey.h"

class Player;

// Bubbles with a button over the head of who asks for a trade or a game. There are three of each.
class TradeBubble : public Component {
public:
    static TradeBubble* GetAvailable();  // null without a screen to show it on
    void Show(Player& asking, const std::string& playerId);
    void Hide(bool forced = false);
    void TimeIsUp();  // the answer is no
};

// Trades between players, vendors and the auction house, as others see them.
namespace TradeUIUtility {
void CancelTrade(bool calledByOnDestroy, bool itemMismatchOnConfirm);
void ClearUITradeVariables();
void OfferWorldKey(Vector2i lock);  // the owner picks a player to trade the whole world with
// Things fly between the two, whose ids these are.
void ShowExchange(const std::string& starter, const std::string& partner, const std::vector<InventoryKey>& toPartner,
                  const std::vector<InventoryKey>& toStarter);
}  // namespace TradeUIUtility

struct TradeOverlayUI {
    static void ItemsDroppedOrTrashed(InventoryKey key);  // they are offered no more
};
