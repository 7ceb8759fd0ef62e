// Two players have traded: everybody near them sees what goes from one to the other.
#include "features/trade/Trade.h"
#include "net/client/MessageReading.h"
#include "net/client/MessageTable.h"
#include "net/client/NetworkClient.h"

using namespace MessageReading;

namespace {
void HandleTradeVisualCompleted(const BSONObject& message) {
    const auto items = [&](const char* key) {
        return InventoryKey::IntListToInventoryKeyList(message[key].int32ListValue());
    };
    const std::string starter = message["starterId"].stringValue(), partner = message["partnerId"].stringValue();
    const float seconds = IsLocal(starter) || IsLocal(partner) ? 0.3f : 0;  // until their own screens have closed
    Client().CallLater(seconds, [=, toPartner = items("partnerItems"), toStarter = items("starterItems")] {
        TradeUIUtility::ShowExchange(starter, partner, toPartner, toStarter);
    });
}

const MessageTable table{{"TVC", Needs::World, HandleTradeVisualCompleted}};
}  // namespace
