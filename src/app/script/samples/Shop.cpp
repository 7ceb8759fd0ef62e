// What the shop's screens show.
#include "features/shop/Shop.h"

#include "app/script/ScreenSample.h"
#include "model/player/LimitedOffer.h"

namespace {
const std::vector<ItemWon> prizes = {
    {InventoryKey(BlockType::Torch), 5, ItemRollValuation::Common},
    {InventoryKey(BlockType::ShardFire), 3, ItemRollValuation::Rare},
    {InventoryKey(BlockType::HatAdventurer), 1, ItemRollValuation::UltraRare},
    {InventoryKey(BlockType::WingsPixie), 1, ItemRollValuation::Legendary},
};

// clang-format off
const ScreenSample ENTRY[] = {
    {Screen::MainMenuShop, [] { Shop::Open(); }},
    {Screen::MainMenuShop, [] { Shop::Open("Items"); }, "items"},
    {Screen::MainMenuShop, [] { Shop::Open("Essentials"); }, "shelf"},
    {Screen::MainMenuShop, [] { Shop::Open("Blueprints"); }, "blueprints"},
    {Screen::MainMenuShop, [] { Shop::Open("Clan"); }, "clans"},
    {Screen::MainMenuShop, [] { Shop::Open("Gems"); }, "gems"},
    {Screen::OpenItemPackUI, [] { Shop::ShowWon(prizes); }},
    {Screen::OpenItemPackUI, [] { Shop::ShowWon(prizes, {.isOpen = true}); }, "open"},
    {Screen::CustomIconPurchaseUI, [] { Shop::OfferFreeHomeKit(); }},
    {Screen::LimitedOfferMainMenuPopupUI, [] { Shop::RemindOfOffer(LimitedOfferType::StarterWingsBundle); }},
    {Screen::PopupBuyMoreGems, [] { Shop::OfferMoreGems(); }},
    {Screen::PopupBuyMoreGems, [] { Shop::OfferMoreGems(Currency::RediDore); }, "coins"},
};
// clang-format on
}  // namespace
