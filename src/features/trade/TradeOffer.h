// What one side of a trade lays on the table, and how the server sees a trade.
#pragma once
#include "model/bson/BSONValue.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

enum class TraderState : std::int32_t { TradeStarted, ItemsLocked, Confirmed };

struct TradeStack {
    InventoryKey key;
    int amount = 0;
    InventoryRecord record;

    bool operator==(const TradeStack& other) const;  // of records only the kind counts
};

// The world's key is no stack: it never travels.
struct TradeOffer {
    static constexpr int mostStacks = 4;
    std::vector<TradeStack> stacks;
    int coins = 0;

    bool operator==(const TradeOffer&) const = default;
    bool IsEmpty() const { return stacks.empty() && coins == 0; }
    int AmountOf(InventoryKey key) const;
    void Set(InventoryKey key, int amount, InventoryRecord record);  // 0 takes it away
    std::vector<InventoryKey> Keys() const;
    std::vector<InventoryKey> Slots() const;  // also the free ones, which hold none
};

struct TradeStatus {
    explicit TradeStatus(const BSONObject& message);

    struct Side {
        std::string id;
        TraderState state{};
        TradeOffer offer;
    };
    Side starter, partner;
    bool isLockTrade = false;  // one side has the world's key

    bool AmIStarter() const;
    const Side& Mine() const { return AmIStarter() ? starter : partner; }
    const Side& Theirs() const { return AmIStarter() ? partner : starter; }
};
