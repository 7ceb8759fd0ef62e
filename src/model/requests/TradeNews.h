// The state of a trade, as the server sends it to both players, and why a trade isn't possible.
#pragma once
#include "model/bson/BSONFields.h"
#include "model/config/Limits.h"
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"
#include "model/requests/NetStrings.h"

enum class TraderState : std::int32_t { TradeStarted, ItemsLocked, Confirmed };

struct TradeStack {
    InventoryKey key;
    int amount = 0;
    InventoryRecord record;

    bool operator==(const TradeStack& other) const;  // compares only the kind of the records
};

// What one player offers. The key of a world isn't a stack, and is never sent.
struct TradeOffer {
    static constexpr int mostStacks = ConfigData::tradeMaxStacks;
    std::vector<TradeStack> stacks;
    int coins = 0;

    bool operator==(const TradeOffer&) const = default;
    bool IsEmpty() const { return stacks.empty() && coins == 0; }
    int AmountOf(InventoryKey key) const;
    void Set(InventoryKey key, int amount, InventoryRecord record);  // 0 removes it
    std::vector<InventoryKey> Keys() const;
    std::vector<InventoryKey> Slots() const;  // including the free ones, with the none key
};

struct TradeStatus {
    static constexpr const char* id = "Trade";
    struct Side {
        std::string id;
        TraderState state{};
        TradeOffer offer;
    };
    std::string command;  // what has just happened
    Side starter, partner;
    bool isLockTrade = false;  // one side has the world's key

    void Fields(BSONFields& fields);
    bool AmIStarter() const;
    const Side& Mine() const { return AmIStarter() ? starter : partner; }
    const Side& Theirs() const { return AmIStarter() ? partner : starter; }
};

struct TradeObstacle {
    static constexpr const char* id = "Trade";
    enum Reason : std::int32_t {
        None,
        StarterHasNotEnoughSpace,
        PartnerHasNotEnoughSpace,
        BothPlayersNotEnoughSpace,
        StarterWouldHaveTooMuch,
        PartnerWouldHaveTooMuch,
        BothPlayersWouldHaveTooMuch
    } reason{};
    std::string starterId, partnerId;
    std::vector<std::int32_t> tooManyForStarter, tooManyForPartner;  // which items

    void Fields(BSONFields& fields) {
        std::string command = NetStrings::TradeInventoriesWouldBeInvalid;
        fields(NetStrings::TradeCommand, command)(NetStrings::TradeInvalidReason, reason);
        fields("starterId", starterId)("partnerId", partnerId);
        fields(NetStrings::TradeInvalidItemsForStarter, tooManyForStarter);
        fields(NetStrings::TradeInvalidItemsForPartner, tooManyForPartner);
    }
};
