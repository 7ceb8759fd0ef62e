#include "base/NotBuilt.h"

#include "features/shop/Shop.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Shop::OfferFreeHomeKit() { NotBuilt("Shop::OfferFreeHomeKit"); }
