// Something for sale, or an order that others can fulfil.
#pragma once
#include <string>
#include <vector>

#include "model/bson/BSONValue.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

struct AuctionListing {
    std::int64_t creationTimestamp = 0;  // together with the item, it identifies the listing
    std::int64_t endTimestamp = 0;
    std::string owner, other;  // who bought or delivered it; empty until then
    InventoryKey item;
    InventoryRecord record;
    int amount = 0, price = 0;
    int totalPrice = 0;  // what an order's owner has paid, and gets back if it is cancelled

    bool IsLive() const;
    bool IsMine() const;

    // Reads the listings in an answer. Throws BSONError if its parts don't fit together, as a broken list isn't an
    // empty one.
    static std::vector<AuctionListing> Read(const BSONObject& answer, bool areOrders);
};
