// An item in the player's bank.
#pragma once
#include <optional>
#include <vector>

#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

struct BankItemData {
    InventoryKey ik;
    std::int16_t amount = 0;
    InventoryRecord dataClass;

    // Reads the contents from a bank reply. Returns nothing if the reply has none, as when the server refuses, or if
    // they are malformed; only then `success` is false. Both are logged.
    static std::optional<std::vector<BankItemData>> ParseRawValueArrayFromBSON(const BSONObject& message,
                                                                               bool& success);
    static BSONObject Written(const std::vector<BankItemData>& items);  // the reverse
};
