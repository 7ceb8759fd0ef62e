// What the server answers when a player buys something for byte coins. What he gets stands beside it.
#pragma once
#include "model/bson/BSONFields.h"
#include "model/requests/NetStrings.h"

struct CoinPurchaseAnswer {
    static constexpr const char* id = "BBCItem";
    enum Result : std::int32_t {
        Success,
        Unknown,
        InvalidID,
        NotFound,
        NotAvailable,
        Timeout,
        VIPOnly,
        OneTimeOnly,
        InventoryFull,
        StackFull,
        CantAfford
    } result = Unknown;
    void Fields(BSONFields& fields) { fields(NetStrings::ErrorReason, result); }
};
