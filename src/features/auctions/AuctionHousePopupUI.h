// One deal of the auction house before it is made: a question, the price that the player says, or the bill of a sale.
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
        std::string yes;  // "Confirm" without one
        InventoryKey item;
        InventoryRecord record;  // none for a new one
        int amount = 1;
        std::function<void(int price)> onYes;

        // Of the bill
        int price = 0, deposit = 0;
        double commission = 0;  // the house's share
        AuctionDiscount discount{};
    };
    static void Show(Request request);
    static void EndDeal(bool isDone);  // what was bought or brought waits in the popup for the server's answer
};
