// Which items can be sold and ordered in the auction house, also as seeds and eggs. The search, the order book and the
// server use the same list.
#pragma once
#include <string>
#include <vector>

#include "model/config/ItemTypes.h"
#include "model/player/InventoryKey.h"

class PlayerData;

namespace AuctionGoods {
// How many items a player can offer at a time, and how many they can order. A video opens one more slot for each.
int SlotsOf(const PlayerData& player);

bool Contains(InventoryKey key);

// Items whose name in the player's language contains the text, in upper or lower case; in the inventory's order.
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
