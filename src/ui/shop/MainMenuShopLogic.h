// The shop: its tree of categories and packs, and which part of it the player sees.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "player/record/InventoryKey.h"

struct IapItem;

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
    void OpenRootCategory();
    void OpenParentCategory();
    std::string GetLocalizedPrizeForIAP(const std::string& storeID) const;
};
