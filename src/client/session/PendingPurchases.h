// Purchases from vendors and altars, and of expressions. The server's answer doesn't repeat the request, so that is
// kept here, and goods and prices are booked even if the screen has closed by then. The screen gets the answer
// afterwards, and only shows it.
#pragma once
#include "base/Vectors.h"
#include "client/session/Reply.h"

struct VendorCatalogItem;
enum class AnimationNames : std::int32_t;

namespace PendingPurchases {
inline Reply vendorAnswered, expressionAnswered;

void BuyFromVendor(Vector2i vendor, const VendorCatalogItem& offer);
void BuyExpression(AnimationNames expression);
}  // namespace PendingPurchases
