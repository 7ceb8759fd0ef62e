// A tile of the shop: a shelf, a currency or a pack.
#pragma once
#include "engine/scene/Node.h"
#include "features/shop/ShopTree.h"

namespace ShopTile {
void Show(Node& tile, const ShopNode& product);
}
