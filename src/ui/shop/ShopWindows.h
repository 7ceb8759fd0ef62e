// What opens over the shop: a pack before it is bought and while it is unwrapped, and the offer of more gems.
#pragma once
#include <vector>

#include "player/record/InventoryKey.h"
#include "ui/framework/PopupMenuUI.h"

struct IapItem;
struct RediDoreShopItem;
struct ShopNode;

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
