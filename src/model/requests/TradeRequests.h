// Requests of trades between two players, and of the auction house. A listing there is identified by its item and its
// creation time, as received from the server; `terminal` is the map point at which the house was entered.
#pragma once
#include <string>
#include <vector>

#include "base/Vectors.h"
#include "model/config/ItemTypes.h"
#include "model/player/InventoryKey.h"

enum class AuctionHouseSortingType : std::int32_t {
    None,
    PriceAscending,
    PriceDescending,
    AmountAscending,
    AmountDescending,
    TimeAscending,
    TimeDescending
};

namespace OutgoingMessages {
// --- Face to face
struct TradeOffer {
    int byteCoins = 0;
    std::vector<InventoryKey> items;  // by slot
    std::vector<std::int32_t> amounts;
    bool isWorldTrade = false, iAmKeyOwner = false;
};
void AskTrade(const std::string& partnerId);
void AskWorldTrade(const std::string& partnerId);
void AcceptTradeRequest(const std::string& partnerId);
void CancelTrade(const std::string& partnerId);
void UpdateMyTradeItems(const TradeOffer& offer);
void LockTradeItems();
void CommitTrade();

// --- What is for sale, and what others want to buy
struct AuctionHouseCategory {
    InventoryMainCategoryType main;
    ItemRollValuation rarity;
};
void SendGetAuctionHouseItemListing(InventoryKey item, int page, AuctionHouseSortingType sorting);
void SendGetAuctionHouseMainCategoryListing(AuctionHouseCategory category, int page);
void SendGetAuctionHouseCategoryListing(AuctionHouseCategory category, InventorySubCategoryType sub, int page);
void SendGetAuctionHouseCustomCategoryListing(AuctionHouseCategory category, const std::vector<InventoryKey>& items);
void SendGetAuctionHousePlayerItemListing();
void SendGetAuctionHouseOrderItemListing(InventoryKey item, int page, AuctionHouseSortingType sorting);
void SendGetAuctionHouseOrderMainCategoryListing(AuctionHouseCategory category, int page);
void SendGetAuctionHouseOrderCategoryListing(AuctionHouseCategory category, InventorySubCategoryType sub, int page);
void SendGetAuctionHouseOrderCustomCategoryListing(AuctionHouseCategory category,
                                                   const std::vector<InventoryKey>& items);
void SendGetAuctionHousePlayerOrderListing();
void SendQueryPendingAuctionHouseItems();

// --- Selling and buying
struct AuctionHouseOffer {
    InventoryKey item;
    std::int16_t amount = 0;
    int price = 0;  // in byte coins
    int timeInMinutes = 0;
};
void SendSetAuctionHouseItemForSale(Vector2i terminal, const AuctionHouseOffer& offer);
void SendBuyOutAuctionHouseItem(Vector2i terminal, InventoryKey item, std::int64_t creationTicks);
void SendClaimSoldAuctionHouseItemFunds(Vector2i terminal, InventoryKey item, std::int64_t creationTicks);
void SendClaimExpiredAuctionHouseItem(Vector2i terminal, InventoryKey item, std::int64_t creationTicks);
void SendCancelAuctionHouseItemSale(Vector2i terminal, InventoryKey item, std::int64_t creationTicks);
void SendCreateAuctionHouseOrder(Vector2i terminal, const AuctionHouseOffer& offer);
void SendFulfillAuctionHouseOrder(Vector2i terminal, InventoryKey item, std::int64_t creationTicks);
void SendClaimAuctionHouseOrder(Vector2i terminal, InventoryKey item, std::int64_t creationTicks);
void SendClaimExpiredAuctionHouseOrder(Vector2i terminal, InventoryKey item, std::int64_t creationTicks);
void SendCancelAuctionHouseOrder(Vector2i terminal, InventoryKey item, std::int64_t creationTicks);

// --- Past prices of an item
void SendGetItemAuctionHousePriceHistory(InventoryKey item);
void SendGetItemAuctionHousePriceHistoryWithVAEData(InventoryKey item);
void SendGetItemAuctionHousePriceHistoryWithVAEOrderData(InventoryKey item);
}  // namespace OutgoingMessages
