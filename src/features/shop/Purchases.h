// How something is bought, from the tap on its price to the boxes with what was in it. All of the shop's windows meet
// here; they wait their turn as questions do, in worlds and in the main menu.
#pragma once
#include <string>
#include <vector>

#include "features/shop/Shop.h"

struct Reveal {
    std::vector<ItemWon> items;
    WonLook look;
    std::string packToBuyAgain;
    int price = 0;  // of that pack
};

namespace Purchases {
void Show(Reveal reveal);
void Buy(const std::string& packId);
}  // namespace Purchases
