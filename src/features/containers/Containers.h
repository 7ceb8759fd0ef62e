// What keeps things for players: chests, gift and donation boxes, displays, mannequins, the bank.
#pragma once
#include <functional>
#include <string>

#include "base/Vectors.h"
#include "model/items/WorldItemBase.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

class WorldItemBase;

// The screens of placed and carried items, as others see them: what each is told before it opens.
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

// The player picks an item of the inventory, and how many of it:
//     SelectItemFromInventoryUI::Show({.header = Text("SELECT_ITEM_TO_SELL"), .offers = IsForSale, .onPicked = Sell});
struct SelectItemFromInventoryUI {
    struct Request {
        std::string header;
        std::function<bool(InventoryKey)> offers;  // without it, all
        std::function<void(InventoryKey key, const InventoryRecord& record, int amount)> onPicked;
        // What the question for the amount says. Where they go is named after the header otherwise.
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
