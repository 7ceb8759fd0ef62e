#include "base/NotBuilt.h"

#include "features/shop/Shop.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void LimitedOfferMainMenuPopupUI::Show(const IapItem&, const std::string&, PopupEvent, PopupEvent) { NotBuilt("LimitedOfferMainMenuPopupUI::Show"); }
void BuyInventorySpaceLogic::BuyInventorySpace() { NotBuilt("BuyInventorySpaceLogic::BuyInventorySpace"); }
void BuyItempackUI::SetupItemPackContent(const RediDoreShopItem&) { NotBuilt("BuyItempackUI::SetupItemPackContent"); }
void BuyItempackUI::SetupItemPackContent(const ShopNode&) { NotBuilt("BuyItempackUI::SetupItemPackContent"); }
void CustomIconPurchaseUI::Show(Request) { NotBuilt("CustomIconPurchaseUI::Show"); }
const Sprite* LimitedOfferResourceLoader::LoadTitleTextGraphic(LimitedOfferType) { NotBuilt("LimitedOfferResourceLoader::LoadTitleTextGraphic"); return {}; }
int MainMenuShopLogic::GetGemShopCategoryId() { NotBuilt("MainMenuShopLogic::GetGemShopCategoryId"); return {}; }
MainMenuShopLogic* MainMenuShopLogic::GetInstance() { NotBuilt("MainMenuShopLogic::GetInstance"); return {}; }
std::string MainMenuShopLogic::GetLocalizedPrizeForIAP(const std::string&) const { NotBuilt("MainMenuShopLogic::GetLocalizedPrizeForIAP"); return {}; }
int MainMenuShopLogic::GetRootShopCategoryId() const { NotBuilt("MainMenuShopLogic::GetRootShopCategoryId"); return {}; }
int MainMenuShopLogic::GetShopCategoryID(const IapItem&) const { NotBuilt("MainMenuShopLogic::GetShopCategoryID"); return {}; }
void MainMenuShopLogic::LoadCategory(int, bool, const std::string&) { NotBuilt("MainMenuShopLogic::LoadCategory"); }
void MainMenuShopLogic::OpenParentCategory() { NotBuilt("MainMenuShopLogic::OpenParentCategory"); }
void MainMenuShopLogic::OpenRootCategory() { NotBuilt("MainMenuShopLogic::OpenRootCategory"); }
void OpenItemPackUI::SetupItemPackContent(const ShopNode&, bool) { NotBuilt("OpenItemPackUI::SetupItemPackContent"); }
void OpenItemPackUI::SetupItemPackContentForIAP(const IapItem&) { NotBuilt("OpenItemPackUI::SetupItemPackContentForIAP"); }
void OpenItemPackUI::SetupRedidoreShopItemContents(const std::vector<InventoryKey>&, const std::vector<std::int16_t>&) { NotBuilt("OpenItemPackUI::SetupRedidoreShopItemContents"); }
void Shop::MarkNewProducts() { NotBuilt("Shop::MarkNewProducts"); }
void Shop::OfferFreeHomeKit() { NotBuilt("Shop::OfferFreeHomeKit"); }
void Shop::OfferMoreGems(Currency) { NotBuilt("Shop::OfferMoreGems"); }
void Shop::Open(const std::string&, const std::string&) { NotBuilt("Shop::Open"); }
void Shop::ShowWon(const std::vector<ItemWon>&) { NotBuilt("Shop::ShowWon"); }
