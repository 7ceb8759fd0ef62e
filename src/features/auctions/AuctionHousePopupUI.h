// The popup for one deal of the auction house: a confirmation, the entry of a price, or the bill of a sale.
#pragma once
#include <functional>
#include <string>

#include "features/auctions/AuctionListing.h"

enum class AuctionDiscount : std::int32_t { None, StockbrokerPerk, VIP, StockbrokerPerkAndVIP };

struct AuctionHousePopupUI {
    enum class MenuType : std::uint8_t { Buy, FulfillOrder, Sell, PlaceOrder, TakeBack, Claim, ClaimOrder };
    struct Request {
        MenuType menuType{};
        std::string header, body;
        std::string yes;  // "Confirm" if empty
        InventoryKey item;
        InventoryRecord record;  // none for a new item
        int amount = 1;
        std::function<void(int price)> onYes;

        // For the bill
        int price = 0, deposit = 0;
        double commission = 0;  // the auction house's share
        AuctionDiscount discount{};
    };
    static void Show(Request request);
    static void EndDeal(bool isDone);  // the popup stays open until the server has answered
};
