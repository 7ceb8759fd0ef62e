// What vendors and altars offer, and for how many gems, byte coins or items.
#pragma once
#include <string>
#include <vector>

#include "model/config/NpcTypes.h"
#include "model/data/OrderedMap.h"
#include "model/player/InventoryKey.h"
#include "model/player/PlayerEnums.h"

class PlayerData;

struct VendorCatalogItem {
    VendorNPCCatalog catalogType = VendorNPCCatalog::END_OF_THE_ENUM;
    std::int16_t indexInCatalog = 0;
    Currency soldItemCurrencyType = Currency::None;  // None: an item is sold
    InventoryKey soldItem;
    std::int32_t soldItemAmount = 0;
    Currency priceCurrencyType = Currency::None;  // None: it is paid with items
    InventoryKey priceItem;
    std::int32_t price = 0;
    std::int32_t extraGemPrice = 0;
    std::string description;  // in the player's language; may be empty
    FTUESoldItemID ftueSoldItemID = FTUESoldItemID::None;
    std::string extraInfo;

    bool IsGemBought() const { return priceCurrencyType == Currency::Gem; }
    bool IsBCBought() const { return priceCurrencyType == Currency::RediDore; }
    std::int32_t GetPrice(const PlayerData* player) const;  // 0 while the first-time offer is open to the player
    std::string GetShopDescription() const;
};

struct VendorCatalogData {
    std::int32_t version = -1;  // news if higher than the last one seen; below 0 never
    std::vector<VendorCatalogItem> availableItems;
};

namespace VendorCatalogs {
inline OrderedMap<VendorNPCCatalog, VendorCatalogData> catalogs;
inline const VendorCatalogData* GetVendorCatalogData(VendorNPCCatalog type) { return catalogs.Find(type); }
}  // namespace VendorCatalogs
