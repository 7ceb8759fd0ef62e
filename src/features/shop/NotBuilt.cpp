#include "base/NotBuilt.h"

#include "features/shop/Shop.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void BuyInventorySpaceLogic::BuyInventorySpace() { NotBuilt("BuyInventorySpaceLogic::BuyInventorySpace"); }
void CustomIconPurchaseUI::Show(Request) { NotBuilt("CustomIconPurchaseUI::Show"); }
const Sprite* LimitedOfferResourceLoader::LoadTitleTextGraphic(LimitedOfferType) { NotBuilt("LimitedOfferResourceLoader::LoadTitleTextGraphic"); return {}; }
void Shop::MarkNewProducts() { NotBuilt("Shop::MarkNewProducts"); }
void Shop::OfferFreeHomeKit() { NotBuilt("Shop::OfferFreeHomeKit"); }
