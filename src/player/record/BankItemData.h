// What lies in the player's bank.
#pragma once
#include <optional>
#include <vector>

#include "player/record/InventoryItemBase.h"
#include "player/record/InventoryKey.h"

struct BankItemData {
    InventoryKey ik;
    std::int16_t amount = 0;
    InventoryRecord dataClass;

    // The contents from a bank reply; nothing when it holds an error or doesn't fit, which is logged.
    static std::optional<std::vector<BankItemData>> ParseRawValueArrayFromBSON(const BSONObject& message);
};
