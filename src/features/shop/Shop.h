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
    ItemRollValuation rarity = ItemRollValuation::None;  // without one, as rare as the item always is
    bool isByteCoins = false;                            // an amount of them, and no item
};
struct WonLook {
    bool isOpen = false;          // all is seen at once, without a tap
    std::string title, subtitle;  // without one, what there is to do
};

// What other features want of the shop, in worlds and in the main menu. Each call works from anywhere, also in a
// popup's answer.
namespace Shop {
// At a category, "Gems", "VIP", "Items", "ByteCoins" or one of the table of packs, or where that product stands;
// without either at its front. Closing it leads back to the screen below.
void Open(const std::string& category = "", const std::string& product = "");
// The player lacks some. `why` names what it is for, as a whole sentence.
void OfferMoreGems(Currency currency = Currency::Gem, const std::string& why = "");
void OfferMore(InventoryKey item, const std::string& why);  // the same for a thing
// Boxes to tap open. The player has the items already.
void ShowWon(std::vector<ItemWon> items, WonLook look = {});

bool HasVideoForGems();  // the day still has one
// Then it runs. `ended` hears of it in any case.
void WatchVideoForGems(std::function<void()> ended = {});
void OfferFreeHomeKit();                     // the player has just locked a world
bool RemindOfOffer(LimitedOfferType offer);  // that it ends soon; false for one that isn't sold
}  // namespace Shop

// More slots for the inventory: the popup that offers them, and the purchase.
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
