// Everything that stores items for players: chests, gift and donation boxes, displays, mannequins, the bank.
#pragma once
#include <functional>
#include <string>

#include "base/Vectors.h"
#include "model/items/WorldItemBase.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

class WorldItemBase;

// What other features need of the containers' screens.
// --- Requests that aren't repeated while their answer may be on its way
struct ItemGiftBoxUI {
    static bool IsGetGiftBoxItemRequestAllowed(int itemId);
    static void SendRequestItemFromGiftBoxMessage(Vector2i mapPoint, int itemId);
    static void GotGetGiftBoxItemReply(int itemId);  // a gift or a refusal
};

// --- Other placed items
struct ItemSafeBoxUI {
    inline static Vector2i currentMapPoint;
};

// Lets the player pick an item from the inventory, and how many of it:
//     SelectItemFromInventoryUI::Show({.header = Text("SELECT_ITEM_TO_SELL"), .offers = IsForSale, .onPicked = Sell});
struct SelectItemFromInventoryUI {
    struct Request {
        std::string header;
        std::function<bool(InventoryKey)> offers;  // all items if empty
        std::function<void(InventoryKey key, const InventoryRecord& record, int amount)> onPicked;
        // Texts for the question about the amount. Without a destination, the header is shown there.
        std::string topic, body, destination;
        std::function<std::string(InventoryKey key, int amount)> bodyFor;  // changes with the amount
    };
    static void Show(Request request);
};

namespace Containers {
void AdjustGiftBoxAfterUpdate(WorldItemBase& item, Vector2i mapPoint);
void DestroyGiftBoxPrize(Vector2i mapPoint);
void DoGiftBoxPrize(Vector2i mapPoint);
}  // namespace Containers
