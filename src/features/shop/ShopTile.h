// A tile of the shop: a shelf, a currency or a pack.
#pragma once
#include "engine/ui/ScrollView.h"
#include "features/shop/ShopTree.h"

namespace ShopTile {
void Show(Node& tile, const ShopNode& product);
void ShowTimes(Node& tile, const ShopNode& product);  // how long it is sold, and until the next video

struct Price {
    std::string text;
    const char* icon = nullptr;  // of the currency
};
Price PriceOf(const ShopNode& product);

// Lays out rows that scroll sideways in a list of that width. A few pieces are centred; if there are more, `margin` is
// left at both ends.
void Arrange(ScrollView& list, float width, int count, int rows, Vector2 piece, float margin = 0);
}  // namespace ShopTile
