// Requests for trades between two players, and for the auction house.
#pragma once
#include "tests/server/TestClient.h"

namespace Deals {
// --- Trades
inline Message Step(const char* command) { return Message("Trade").Add(NetStrings::TradeCommand, command); }
inline Message With(const char* command, const TestClient& partner) {
    return Step(command).Add(NetStrings::TradePartner, partner.playerId);
}
inline Message Offer(InventoryKey item, int amount, int coins) {
    return Step(NetStrings::UpdateTradeItems)
        .Add(NetStrings::MyTradeBC, coins)
        .Add(NetStrings::MyTradeItems, std::vector<std::int32_t>{InventoryKey::InventoryKeyToInt(item), 0, 0, 0})
        .Add(NetStrings::Amount, std::vector<std::int32_t>{amount, 0, 0, 0});
}

// --- Sales and orders
inline Message Deal(const char* id, InventoryKey item, int amount, int price) {
    return Message(id)
        .Add(item)
        .Add(NetStrings::Amount, amount)
        .Add(NetStrings::RediDoreAmount, price)
        .Add(NetStrings::TimeInMinutes, 60)
        .Add(Vector2i{1, 1});
}
// About the first listing in an answer.
inline Message About(const char* id, InventoryKey item, const BSONObject& listings) {
    return Message(id)
        .Add(item)
        .Add(NetStrings::Timestamp, listings[NetStrings::auctionHouseItemLongValues].int64ListValue().at(0))
        .Add(Vector2i{1, 1});
}
// All sales that the server knows, including those that are sold but not yet paid out.
inline std::vector<BSONObject> SalesIn(const Server& server) {
    std::vector<BSONObject> sales;
    for (const Kept* each : AllKeptOf(server)) {
        const auto* part = each->kind == "sales" ? dynamic_cast<const KeptDocument*>(each) : nullptr;
        for (int i = 0; part && i < part->content.Count(); i++) sales.emplace_back(part->content.At(i));
    }
    return sales;
}
}  // namespace Deals
