// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/shop/MainMenuShopLogic.h"
#include "ui/shop/ShopWindows.h"

// clang-format off
void BuyItempackUI::SetupItemPackContent(const RediDoreShopItem&) { NotBuilt("BuyItempackUI::SetupItemPackContent"); }
// Both overloads pass the same name to NotBuilt, so that name alone does not tell whether a
// ShopNode or a RediDoreShopItem was handed in.
void BuyItempackUI::SetupItemPackContent(const ShopNode&) { NotBuilt("BuyItempackUI::SetupItemPackContent"); }
// Empty braces make a null pointer here, the value that the header gives to a scene without a
// shop, so a caller has to test it before use.
MainMenuShopLogic* MainMenuShopLogic::GetInstance() { NotBuilt("MainMenuShopLogic::GetInstance"); return {}; }
// The result is an empty string, so a caller that prints the price prints no characters for it.
std::string MainMenuShopLogic::GetLocalizedPrizeForIAP(const std::string&) const { NotBuilt("MainMenuShopLogic::GetLocalizedPrizeForIAP"); return {}; }
// For both category ids the empty braces make 0, the same number that category starts with.
int MainMenuShopLogic::GetRootShopCategoryId() const { NotBuilt("MainMenuShopLogic::GetRootShopCategoryId"); return {}; }
int MainMenuShopLogic::GetShopCategoryID(const IapItem&) const { NotBuilt("MainMenuShopLogic::GetShopCategoryID"); return {}; }
void MainMenuShopLogic::OpenParentCategory() { NotBuilt("MainMenuShopLogic::OpenParentCategory"); }
void MainMenuShopLogic::OpenRootCategory() { NotBuilt("MainMenuShopLogic::OpenRootCategory"); }
void OpenItemPackUI::SetupItemPackContent(const ShopNode&, bool) { NotBuilt("OpenItemPackUI::SetupItemPackContent"); }
void OpenItemPackUI::SetupItemPackContentForIAP(const IapItem&) { NotBuilt("OpenItemPackUI::SetupItemPackContentForIAP"); }
void OpenItemPackUI::SetupRedidoreShopItemContents(const std::vector<InventoryKey>&, const std::vector<std::int16_t>&) { NotBuilt("OpenItemPackUI::SetupRedidoreShopItemContents"); }
