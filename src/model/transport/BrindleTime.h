// The server's time, as estimated by this client. Everything that the server decides is compared with it.
#pragma once
#include "model/bson/BSONValue.h"

namespace BrindleTime {
DateTime Get();

DateTime ParseServerTimeFromBSON(const BSONObject& reply);
std::int32_t ParseServerSleepFromBSON(const BSONObject& reply);

// Whether the clock agrees with a reply: the server wrote its time at some moment of the round trip.
bool Fits(DateTime serverTime, double roundTripInMilliseconds);

// Adjusts the time after one exchange. True if the round trips are steady enough to wait before the next one.
bool SetTimeOffset(DateTime serverTime, std::int32_t roundTripTimeInMilliseconds, std::int32_t serverSleep);
}  // namespace BrindleTime
