// Checks values from the server, so that they can't break a record.
#pragma once
#include "base/Numbers.h"
#include "model/bson/BSONValue.h"

// Counters stop at the ends of their range.
constexpr std::int32_t Plus(std::int32_t counter, std::int64_t amount) {
    return Clamped<std::int32_t>(counter + amount);
}

// Throws if the time is outside the calendar, as the document is malformed then.
inline DateTime TimeOfTicks(std::int64_t ticks) {
    if (ticks < 0 || ticks > DateTime::maxTicks) throw BSONError("a time lies outside the calendar");
    return DateTime::FromTicks(ticks);
}
