// The course of a purchase, from the tap on a price to the boxes with the contents, for all of the shop's windows. They
// wait their turn like questions, in worlds and in the main menu. The product is passed along, so that a player who
// first has to get gems, slots or VIP time comes back to it.
#pragma once
#include <string>
#include <vector>

#include "features/shop/ShopTree.h"
#include "model/data/Sales.h"

struct Reveal {
    std::vector<ItemWon> items;
    WonLook look;
    std::string packToBuyAgain;
    int price = 0;  // of that pack
};

namespace Purchases {
void Offer(const ShopNode& product);       // the window with its contents and its price
void Offer(const std::string& productId);  // the same, if it is still sold
void Buy(const ShopNode& product);
void Buy(const std::string& productId);
void BuyForMoney(const IapItem& product);
void Show(Reveal reveal);        // the boxes
void ShowBought(Reveal reveal);  // the same, which may complete an achievement

// --- What the player lacks; `product` is what it is for
void OfferMoney(Currency currency, const std::string& why, const std::string& product);
void OfferSlots(int needed, const std::string& product);
void Refuse(const Sales::Answer& answer, const ShopNode& product);
}  // namespace Purchases
