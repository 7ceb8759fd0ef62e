// What the stations for crafting and upgrading share: showing a recipe's materials, and updating the player's record
// once the server has made the item.
#pragma once
#include <vector>

#include "features/machines/Machines.h"
#include "model/data/Recipes.h"

class BSONObject;
class Node;

void ShowConverted(Claim claim);  // quickly

namespace Making {
// Shows an item in a slot. A tap on it describes `explained`, with `detail` or else the most useful facts about it.
void ShowItem(Node* slot, InventoryKey item, InventoryKey explained, const std::string& detail = "");
void ShowMaterials(Node* pattern, const std::vector<RequiredItem>& materials);  // rows of `use Material`

bool HasAll(const std::vector<RequiredItem>& materials);
bool FindsRoom(const Recipe& recipe);  // if not, the player is told why

Claim Book(const Recipe& recipe, const BSONObject& reply);  // updates the player's record: price, materials, new item
}  // namespace Making
