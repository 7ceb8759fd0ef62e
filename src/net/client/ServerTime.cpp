// The server's clock, asked for every few seconds.
#include "net/client/MessageTable.h"
#include "net/transport/BrindleTime.h"

namespace {
void HandleServerTime(const BSONObject& message) {
    BrindleTime::SetTimeOffset(BrindleTime::ParseServerTimeFromBSON(message), 0,
                               BrindleTime::ParseServerSleepFromBSON(message));
}

const MessageTable table{{"ST", Needs::Nothing, HandleServerTime}};
}  // namespace
