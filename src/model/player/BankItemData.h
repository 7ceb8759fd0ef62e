// What lies in the player's bank.
#pragma once
#include <optional>
#include <vector>

#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

struct BankItemData {
    InventoryKey ik;
    std::int16_t amount = 0;
    InventoryRecord dataClass;

    // The contents from a bank reply. Nothing when it has none, as with the server's refusal, or when they are faulty:
    // only then `success` is false. Both are logged.
    static std::optional<std::vector<BankItemData>> ParseRawValueArrayFromBSON(const BSONObject& message,
                                                                               bool& success);
    static BSONObject Written(const std::vector<BankItemData>& items);  // the same, the other way
};
