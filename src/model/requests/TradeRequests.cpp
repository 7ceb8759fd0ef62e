#include "model/requests/TradeRequests.h"

#include "model/requests/Message.h"

// ----------------------------------------------------------------------------------------------------- face to face

namespace {
Message Trade(const char* command) { return Message("Trade").Add(NetStrings::TradeCommand, command); }
void QueueTradeWith(const char* command, const std::string& partnerId) {
    Trade(command).Add(NetStrings::TradePartner, partnerId).Queue();
}
}  // namespace

void OutgoingMessages::AskTrade(const std::string& partnerId) { QueueTradeWith(NetStrings::AskTrade, partnerId); }
void OutgoingMessages::AskWorldTrade(const std::string& partnerId) {
    QueueTradeWith(NetStrings::AskWorldTrade, partnerId);
}
void OutgoingMessages::AcceptTradeRequest(const std::string& partnerId) {
    QueueTradeWith(NetStrings::AcceptTradeRequest, partnerId);
}
void OutgoingMessages::CancelTrade(const std::string& partnerId) { QueueTradeWith(NetStrings::CancelTrade, partnerId); }
void OutgoingMessages::UpdateMyTradeItems(const TradeOffer& offer) {
    Trade(NetStrings::UpdateTradeItems)
        .Add(NetStrings::MyTradeBC, offer.byteCoins)
        .Add(NetStrings::MyTradeItems, InventoryKey::GetInventoryKeysAsIntList(offer.items))
        .Add(NetStrings::Amount, offer.amounts)
        .Add(NetStrings::isWorldTrade, offer.isWorldTrade)
        .Add("woID", offer.iAmKeyOwner)
        .Queue();
}
void OutgoingMessages::LockTradeItems() { Trade(NetStrings::LockTradeItems).Queue(); }
void OutgoingMessages::CommitTrade() { Trade(NetStrings::CommitTrade).Queue(); }

// -------------------------------------------------------------------------------------------------------- listings

namespace {
using Numbers = std::vector<std::int32_t>;

void QueueItemListing(const char* id, InventoryKey item, int page, AuctionHouseSortingType sorting) {
    Message(id).Add(item).Add(NetStrings::IndexKey, page).Add(NetStrings::SortKey, sorting).Queue();
}
void QueueCategory(const char* id, const Numbers& category, int page) {
    Message(id).Add(NetStrings::auctionHouseItemIntValues, category).Add(NetStrings::IndexKey, page).Queue();
}
void QueueCustomCategory(const char* id, OutgoingMessages::AuctionHouseCategory category,
                         const std::vector<InventoryKey>& items) {
    constexpr std::size_t mostItems = 10;
    Numbers numbers{int(category.main), int(category.rarity)};
    for (std::size_t i = 0; i < std::min(items.size(), mostItems); i++)
        numbers.push_back(InventoryKey::InventoryKeyToInt(items[i]));
    Message(id).Add(NetStrings::auctionHouseItemIntValues, numbers).Queue();
}
}  // namespace

void OutgoingMessages::SendGetAuctionHouseItemListing(InventoryKey item, int page, AuctionHouseSortingType sorting) {
    QueueItemListing("AHGetItems", item, page, sorting);
}
void OutgoingMessages::SendGetAuctionHouseMainCategoryListing(AuctionHouseCategory category, int page) {
    QueueCategory("AHGetMCgy", {int(category.main), int(category.rarity)}, page);
}
void OutgoingMessages::SendGetAuctionHouseCategoryListing(AuctionHouseCategory category, InventorySubCategoryType sub,
                                                          int page) {
    QueueCategory("AHGetCgy", {int(category.main), int(sub), int(category.rarity)}, page);
}
void OutgoingMessages::SendGetAuctionHouseCustomCategoryListing(AuctionHouseCategory category,
                                                                const std::vector<InventoryKey>& items) {
    QueueCustomCategory("AHGetCCgy", category, items);
}
void OutgoingMessages::SendGetAuctionHousePlayerItemListing() { Message("AHGetPItems").Queue(); }
void OutgoingMessages::SendGetAuctionHouseOrderItemListing(InventoryKey item, int page,
                                                           AuctionHouseSortingType sorting) {
    QueueItemListing("AHGetOI", item, page, sorting);
}
void OutgoingMessages::SendGetAuctionHouseOrderMainCategoryListing(AuctionHouseCategory category, int page) {
    QueueCategory("AHGetOMCgy", {int(category.main), int(category.rarity)}, page);
}
void OutgoingMessages::SendGetAuctionHouseOrderCategoryListing(AuctionHouseCategory category,
                                                               InventorySubCategoryType sub, int page) {
    QueueCategory("AHGetOCgy", {int(category.main), int(sub), int(category.rarity)}, page);
}
void OutgoingMessages::SendGetAuctionHouseOrderCustomCategoryListing(AuctionHouseCategory category,
                                                                     const std::vector<InventoryKey>& items) {
    QueueCustomCategory("AHGetOCCgy", category, items);
}
void OutgoingMessages::SendGetAuctionHousePlayerOrderListing() { Message("AHGetPOrders").Queue(); }
void OutgoingMessages::SendQueryPendingAuctionHouseItems() { Message("AHQPItems").Queue(); }

// ----------------------------------------------------------------------------------------------- selling and buying

namespace {
void QueueOffer(const char* id, Vector2i terminal, const OutgoingMessages::AuctionHouseOffer& offer) {
    Message(id)
        .Add(offer.item)
        .Add(NetStrings::Amount, offer.amount)
        .Add(NetStrings::RediDoreAmount, offer.price)
        .Add(NetStrings::TimeInMinutes, offer.timeInMinutes)
        .Add(terminal)
        .Queue();
}
void QueueListing(const char* id, Vector2i terminal, InventoryKey item, std::int64_t creationTicks) {
    Message(id).Add(item).Add(NetStrings::Timestamp, creationTicks).Add(terminal).Queue();
}
}  // namespace

void OutgoingMessages::SendSetAuctionHouseItemForSale(Vector2i terminal, const AuctionHouseOffer& offer) {
    QueueOffer("AHSellMsg", terminal, offer);
}
void OutgoingMessages::SendBuyOutAuctionHouseItem(Vector2i terminal, InventoryKey item, std::int64_t creationTicks) {
    QueueListing("AHBuyMsg", terminal, item, creationTicks);
}
void OutgoingMessages::SendClaimSoldAuctionHouseItemFunds(Vector2i terminal, InventoryKey item,
                                                          std::int64_t creationTicks) {
    QueueListing("AHCFMsg", terminal, item, creationTicks);
}
void OutgoingMessages::SendClaimExpiredAuctionHouseItem(Vector2i terminal, InventoryKey item,
                                                        std::int64_t creationTicks) {
    QueueListing("AHCEMsg", terminal, item, creationTicks);
}
void OutgoingMessages::SendCancelAuctionHouseItemSale(Vector2i terminal, InventoryKey item,
                                                      std::int64_t creationTicks) {
    QueueListing("AHCancelMsg", terminal, item, creationTicks);
}
void OutgoingMessages::SendCreateAuctionHouseOrder(Vector2i terminal, const AuctionHouseOffer& offer) {
    QueueOffer("AHCOMsg", terminal, offer);
}
void OutgoingMessages::SendFulfillAuctionHouseOrder(Vector2i terminal, InventoryKey item, std::int64_t creationTicks) {
    QueueListing("AHFOMsg", terminal, item, creationTicks);
}
void OutgoingMessages::SendClaimAuctionHouseOrder(Vector2i terminal, InventoryKey item, std::int64_t creationTicks) {
    QueueListing("AHClOMsg", terminal, item, creationTicks);
}
void OutgoingMessages::SendClaimExpiredAuctionHouseOrder(Vector2i terminal, InventoryKey item,
                                                         std::int64_t creationTicks) {
    QueueListing("AHCEOMsg", terminal, item, creationTicks);
}
void OutgoingMessages::SendCancelAuctionHouseOrder(Vector2i terminal, InventoryKey item, std::int64_t creationTicks) {
    QueueListing("AHCancelOMsg", terminal, item, creationTicks);
}

// ---------------------------------------------------------------------------------------------------------- prices

void OutgoingMessages::SendGetItemAuctionHousePriceHistory(InventoryKey item) { Message("AHh").Add(item).Queue(); }
void OutgoingMessages::SendGetItemAuctionHousePriceHistoryWithVAEData(InventoryKey item) {
    Message("AHhE").Add(item).Queue();
}
void OutgoingMessages::SendGetItemAuctionHousePriceHistoryWithVAEOrderData(InventoryKey item) {
    Message("AHhE").Add(item).Add("BewF", true).Queue();
}
