// The server's answer to a purchase for byte coins. The goods are in other fields of the message.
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
