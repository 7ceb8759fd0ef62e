// A sale that others can buy, or an order that others can bring.
#pragma once
#include <string>
#include <vector>

#include "model/bson/BSONValue.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

struct AuctionListing {
    std::int64_t creationTimestamp = 0;  // with the item it names the listing
    std::int64_t endTimestamp = 0;
    std::string owner, other;  // who bought, or brought; empty while nobody did
    InventoryKey item;
    InventoryRecord record;
    int amount = 0, price = 0;
    int totalPrice = 0;  // what an order holds: it comes back with the order

    bool IsLive() const;
    bool IsMine() const;

    // What an answer lists. Throws BSONError when its parts don't fit together: a broken list is no empty one.
    static std::vector<AuctionListing> Read(const BSONObject& answer, bool areOrders);
};
