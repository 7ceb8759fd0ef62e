// What may be sold and ordered in the auction house: things, and the seeds and eggs of some. Search, order book and
// server go by the same list.
#pragma once
#include <string>
#include <vector>

#include "model/config/ItemTypes.h"
#include "model/player/InventoryKey.h"

class PlayerData;

namespace AuctionGoods {
// So many things a player may offer at a time, and order as many. A video opens one more of each.
int SlotsOf(const PlayerData& player);

bool Contains(InventoryKey key);

// Whose name in the player's language holds the text, whatever its letters' case; in the inventory's order.
std::vector<InventoryKey> Search(const std::string& text);

struct Category {
    InventoryMainCategoryType main = InventoryMainCategoryType::END_OF_THE_ENUM;  // none is chosen
    InventorySubCategoryType sub = InventorySubCategoryType::All;
    ItemRollValuation rarity = ItemRollValuation::END_OF_ENUM;  // any

    bool operator==(const Category&) const = default;
    bool Holds(InventoryKey key) const;
};
std::vector<InventoryKey> In(const Category& category);
}  // namespace AuctionGoods
