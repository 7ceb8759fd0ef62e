// What the stations that make or improve things share: a recipe's materials on the screen, and the player's record once
// the server has made it.
#pragma once
#include <vector>

#include "features/machines/Machines.h"
#include "model/data/Recipes.h"

class BSONObject;
class Node;

void ShowConverted(Claim claim);  // in a moment

namespace Making {
// A slot; a tap on it tells what `explained` is, and what is worth knowing about it, or `detail`.
void ShowItem(Node* slot, InventoryKey item, InventoryKey explained, const std::string& detail = "");
void ShowMaterials(Node* pattern, const std::vector<RequiredItem>& materials);  // rows of `use Material`

bool HasAll(const std::vector<RequiredItem>& materials);
bool FindsRoom(const Recipe& recipe);  // or the player reads why not

Claim Book(const Recipe& recipe, const BSONObject& reply);  // the price, the materials and the new thing
}  // namespace Making
