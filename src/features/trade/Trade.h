// Trades between two players in one world: each lays stacks, byte coins or the world's key on the table, both lock,
// both confirm, and the server swaps the goods.
#pragma once
#include <string>

#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/player/InventoryKey.h"

class Player;
class SimpleBubble;

// Floats over the head of who asks for a trade; a tap accepts.
class TradeBubble : public Component {
public:
    static TradeBubble* GetAvailable();  // null without a screen to show it on
    void Show(Player& asking, const std::string& playerId);
    void Hide(bool forced = false);
    void TimeIsUp();  // the answer is no

    void LateUpdate() override;
    TradeBubble();
    ~TradeBubble() override;

private:
    void Accept();
    Ref<Player> player;
    std::string playerId;
    std::unique_ptr<SimpleBubble> bubble;
};

namespace TradeUIUtility {
void RequestTrade(const std::string& partnerId, bool isWorldTradeRequest);
void CancelTrade(bool calledByOnDestroy, bool itemMismatchOnConfirm);
void ClearUITradeVariables();
void OfferWorldKey(Vector2i lock);  // the owner picks a player to trade the whole world with

// --- For the inventory, beside which the offers stand
bool IsOpen();
bool TakesTap(InventoryKey item);  // whether a tap on that item was meant for the trade
int Offered(InventoryKey item);    // what its slot shows less
void ForgetSelection();
void ShowPanels(bool show);  // they go with the drawer, when a screen covers all
void ItemsAreGone(InventoryKey item);
}  // namespace TradeUIUtility
