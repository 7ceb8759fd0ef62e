// Requests of the shop, of vendors, of rewarded ads, and of presents and treasures that are opened.
#pragma once
#include <string>

#include "base/Vectors.h"
#include "model/player/InventoryKey.h"
#include "model/world/WorldEnums.h"

struct CollectableData;
struct RediDoreShopItem;
struct VendorCatalogItem;
enum class LimitedOfferType : std::int32_t;

namespace OutgoingMessages {
// --- Shop
void BuyItemPack(const std::string& itemPackId);
void BuyRediDoreShopItem(const RediDoreShopItem& offer);
void QueryRediDoreShop();
void GiveItemPackExtraItems();
void RequestFreeItemPackAfterAd(const std::string& itemPackId);
void UpdateFreeItemPackAdTimer();
void SendLimitedTimeReminderSeen(LimitedOfferType type);
void SendCanBuyLimitedTimeOffer(LimitedOfferType type);
void RequestMobileIAPTransaction(const std::string& productID);
void SendMobileIAPTransactionEnded(bool success, const std::string& info);
void PurchaseVendorItem(Vector2i vendor, const VendorCatalogItem& item);  // sent by PendingPurchases::BuyFromVendor

// --- Ads that were watched, and what they bring
void SendRequestAdMessage();
void AdWatched();
void AdWatchedFromShop();
void AdWatchedFromAdUnit(Vector2i adUnit);
void ClaimAdUnitReward(Vector2i adUnit);
void AdWatchedForVAE(bool order);  // for one more order in the auction house, or one more sale
void AdWatchedForRandomWorldEventPrize(WorldRandomEventType eventType);
void AdWatchedForCustomExtraItem(const CollectableData& reward);
void QueryAllActiveWorldRandomEvents();

// --- Opening
void SendOpenPresentMessage(InventoryKey present);
void SendOpenTreasureMessage(InventoryKey treasure, bool itemUsed);  // with its key, or for gems
}  // namespace OutgoingMessages
