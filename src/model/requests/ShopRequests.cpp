#include "model/requests/ShopRequests.h"

#include "model/data/RediDoreShopItem.h"
#include "model/data/VendorCatalogs.h"
#include "model/requests/Message.h"
#include "model/world/CollectableData.h"

// ------------------------------------------------------------------------------------------------------------ shop

void OutgoingMessages::BuyItemPack(const std::string& itemPackId) {
    Message("BIPack").Add(NetStrings::ItemPackId, itemPackId).Queue();
}
void OutgoingMessages::BuyRediDoreShopItem(const RediDoreShopItem& offer) {
    Message("BBCItem").Add(NetStrings::Item, offer.GetBSON()).Queue();
}
void OutgoingMessages::QueryRediDoreShop() { Message("BcsU").Queue(); }
void OutgoingMessages::GiveItemPackExtraItems() { Message("GiveItemPackExtraItems").Queue(); }
void OutgoingMessages::RequestFreeItemPackAfterAd(const std::string& itemPackId) {
    Message("RequestFreeItemPackAfterAd").Add(NetStrings::ItemPackId, itemPackId).Queue();
}
void OutgoingMessages::UpdateFreeItemPackAdTimer() { Message("UFIPAT").Queue(); }
void OutgoingMessages::SendLimitedTimeReminderSeen(LimitedOfferType type) {
    Message("ClOS").Add(NetStrings::LimitedTimeOfferType, type).Queue();
}
void OutgoingMessages::SendCanBuyLimitedTimeOffer(LimitedOfferType type) {
    Message("CBlO").Add(NetStrings::LimitedTimeOfferType, type).Queue();
}
void OutgoingMessages::RequestMobileIAPTransaction(const std::string& productID) {
    Message("TransactionStarted").Add(NetStrings::ProductIDKey, productID).Queue();
}
void OutgoingMessages::SendMobileIAPTransactionEnded(bool success, const std::string& info) {
    Message("TransactionEnded")
        .Add(NetStrings::Success, success)
        .AddIf(!info.empty(), NetStrings::message, info)
        .Queue();
}
void OutgoingMessages::PurchaseVendorItem(Vector2i vendor, const VendorCatalogItem& item) {
    Message("PVi")
        .Add(vendor)
        .Add(NetStrings::vendorCatalog, item.catalogType)
        .Add(NetStrings::vendorIndex, item.indexInCatalog)
        .Add(item.soldItem)
        .Queue();
}

// ------------------------------------------------------------------------------------------------------------- ads

void OutgoingMessages::SendRequestAdMessage() { Message("AdWRq").Queue(); }
void OutgoingMessages::AdWatched() { Message("AdW").Queue(); }
void OutgoingMessages::AdWatchedFromShop() { Message("AdWFromShop").Queue(); }
void OutgoingMessages::AdWatchedFromAdUnit(Vector2i adUnit) { Message("AdWFromU").Add(adUnit).Queue(); }
void OutgoingMessages::ClaimAdUnitReward(Vector2i adUnit) { Message("AdUC").Add(adUnit).Queue(); }
void OutgoingMessages::AdWatchedForVAE(bool order) { Message("AdVAE").Add("BewF", order).Queue(); }
void OutgoingMessages::AdWatchedForRandomWorldEventPrize(WorldRandomEventType eventType) {
    Message("WREU").Add("AdWForEventPrize", eventType).Queue();
}
void OutgoingMessages::AdWatchedForCustomExtraItem(const CollectableData& reward) {
    Message("AdWForCustomReward").Add(NetStrings::CollectableData, reward.GetAsBSON()).Queue();
}
void OutgoingMessages::QueryAllActiveWorldRandomEvents() {
    Message("WREU").Add(NetStrings::WorldRandomEventGetAllActive, true).Queue();
}

// --------------------------------------------------------------------------------------------------------- opening

void OutgoingMessages::SendOpenPresentMessage(InventoryKey present) { Message("OpenPresent").Add(present).Queue(); }
void OutgoingMessages::SendOpenTreasureMessage(InventoryKey treasure, bool itemUsed) {
    Message("OpenTreasure").AddIf(itemUsed, NetStrings::removeItem, true).Add(treasure).Queue();
}
