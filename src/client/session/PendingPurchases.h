// What is bought from vendors and altars, and expressions. The server's answer doesn't repeat what was asked for, so
// that is kept here: goods and prices count also when the screen has closed meanwhile. The screen only shows the
// answer, which it gets afterwards.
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
