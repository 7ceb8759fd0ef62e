// More slots for the inventory: the popup that offers them, and the purchase.
#pragma once
#include <string>

#include "config/ItemTypes.h"
#include "ui/popups/PopupEvents.h"

struct Sprite;

struct CustomIconPurchaseUI {
    struct Request {
        const Sprite* icon = nullptr;
        std::string header, body, positiveText, negativeText;
        Currency currency = Currency::None;
        PopupEvent positiveAction;
    };
    static void SetPopupValue(Request request);
};
namespace BuyInventorySpaceLogic {
inline constexpr int slotsOfOnePurchase = 10;
void BuyInventorySpace();
}  // namespace BuyInventorySpaceLogic
