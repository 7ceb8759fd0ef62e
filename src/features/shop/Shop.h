// Packs of items for gems, gems and byte coins for money or a video.
#pragma once
#include <string>
#include <vector>

#include "client/ui/popups/PopupEvents.h"
#include "model/config/ItemTypes.h"
#include "model/player/InventoryKey.h"

struct Sprite;
enum class LimitedOfferType : std::int32_t;

struct ItemWon {
    InventoryKey item;
    int amount = 1;
    ItemRollValuation rarity = ItemRollValuation::None;  // if not set, the item's usual rarity
    bool isByteCoins = false;                            // byte coins, not an item
};
struct WonLook {
    bool isOpen = false;          // everything is visible at once, without a tap
    std::string title, subtitle;  // if empty, instructions are shown
};

// What other features need of the shop, in worlds and in the main menu. All of it can be called from anywhere, even
// from a popup's answer.
namespace Shop {
// Opens the shop at a category ("Gems", "VIP", "Items", "ByteCoins" or one from the table of packs), at a product, or
// at its front page. Closing it leads back to the screen below.
void Open(const std::string& category = "", const std::string& product = "");
// The player doesn't have enough. `why` says what it is needed for, as a whole sentence.
void OfferMoreGems(Currency currency = Currency::Gem, const std::string& why = "");
void OfferMore(InventoryKey item, const std::string& why);  // the same for an item
// Boxes to tap open. The player has the items already.
void ShowWon(std::vector<ItemWon> items, WonLook look = {});

bool HasVideoForGems();  // there is one left today
// Starts one. `ended` is called in any case.
void WatchVideoForGems(std::function<void()> ended = {});
void OfferFreeHomeKit();                     // the player has just locked a world
bool RemindOfOffer(LimitedOfferType offer);  // that it ends soon; false for one that isn't sold
}  // namespace Shop

// A popup that offers something to buy, such as inventory slots.
struct CustomIconPurchaseUI {
    struct Request {
        const Sprite* icon = nullptr;
        std::string header, body, positiveText, negativeText;
        Currency currency = Currency::None;
        PopupEvent positiveAction, negativeAction;
        std::string amount, info;  // on the picture, and below it
    };
    static void Show(Request request);
};

namespace BuyInventorySpaceLogic {
inline constexpr int slotsOfOnePurchase = 10;
void BuyInventorySpace();
}  // namespace BuyInventorySpaceLogic
