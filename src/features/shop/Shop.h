#pragma once
#include <string>
#include <vector>

#include "config/ItemTypes.h"
#include "engine/scene/Component.h"
#include "player/record/InventoryKey.h"
#include "ui/framework/PopupMenuUI.h"
#include "ui/popups/PopupEvents.h"

struct IapItem;
struct RediDoreShopItem;
struct Sprite;
enum class LimitedOfferType : std::int32_t;

struct ItemWon {
    InventoryKey item;
    int amount = 1;
};

// What other features want of the shop, in worlds and in the main menu.
namespace Shop {
void Open(const std::string& category = "", const std::string& product = "");  // a category's or a product's id
void OfferMoreGems(Currency currency = Currency::Gem);                         // the player lacks some
void ShowWon(const std::vector<ItemWon>& items);                               // boxes to tap open
void OfferFreeHomeKit();                                                       // the player has just locked a world
void MarkNewProducts();  // those that this device hasn't shown yet
}  // namespace Shop

// The pictures of limited offers.
struct LimitedOfferResourceLoader {
    static const Sprite* LoadTitleTextGraphic(LimitedOfferType type);  // null for an offer without one
};

// Reminds the player of an offer that ends soon. It opens at once, for the main menu's page waits for the answer.
class LimitedOfferMainMenuPopupUI : public PopupMenuUI {
public:
    static void Show(const IapItem& item, const std::string& localizedPrice, PopupEvent buy, PopupEvent close);
};

// More slots for the inventory: the popup that offers them, and the purchase.
struct CustomIconPurchaseUI {
    struct Request {
        const Sprite* icon = nullptr;
        std::string header, body, positiveText, negativeText;
        Currency currency = Currency::None;
        PopupEvent positiveAction;
    };
    static void Show(Request request);
};

namespace BuyInventorySpaceLogic {
inline constexpr int slotsOfOnePurchase = 10;
void BuyInventorySpace();
}  // namespace BuyInventorySpaceLogic

// The shop: its tree of categories and packs, and which part of it the player sees.
struct ShopNode {
    std::string productID;
    int requiredSpace = 0;  // slots of the inventory
    std::vector<InventoryKey> packItems;
    std::vector<std::int16_t> packItemsCount;
};

class MainMenuShopLogic : public Component {
public:
    static MainMenuShopLogic* GetInstance();  // null in a scene without a shop

    int category = 0;  // that it opens with
    int GetRootShopCategoryId() const;
    int GetShopCategoryID(const IapItem& item) const;
    static int GetGemShopCategoryId();
    void LoadCategory(int categoryId, bool wasShortcut, const std::string& fastForwardToID);
    void OpenRootCategory();
    void OpenParentCategory();
    std::string GetLocalizedPrizeForIAP(const std::string& storeID) const;
};

// What opens over the shop: a pack before it is bought and while it is unwrapped, and the offer of more gems.
class BuyItempackUI : public PopupMenuUI {
public:
    static void SetupItemPackContent(const ShopNode& shopNode);
    static void SetupItemPackContent(const RediDoreShopItem& item);
};

class OpenItemPackUI : public PopupMenuUI {
public:
    static void SetupRedidoreShopItemContents(const std::vector<InventoryKey>& items,
                                              const std::vector<std::int16_t>& itemsCountData);
    static void SetupItemPackContent(const ShopNode& shopNode, bool comingFromAd);
    static void SetupItemPackContentForIAP(const IapItem& item);
};

class PopupBuyMoreGems : public PopupMenuUI {
public:
    inline static int blackVeilLayer = 0;
};
