// Nothing is auctioned here, so no item has a price yet.
#include "localserver/RequestTable.h"
#include "localserver/Server.h"
#include "net/requests/Message.h"

namespace {
void AnswerPrices(Session& session, const BSONObject& request) {
    session.Send(
        Message("AHh").Add(NetStrings::InventoryKey, request[NetStrings::InventoryKey].int32Value()).Document());
}
const RequestTable table{{"AHh", AnswerPrices}};
}  // namespace
