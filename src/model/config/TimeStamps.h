// Compact timestamps, and the weeks of a month.
#pragma once
#include "base/Time.h"

namespace ConfigData {
// Whole seconds since 1970, as used by chats, clans and tournaments.
std::int32_t GetCurrentTimeStampSinceEpoch();  // by the server's clock
std::int32_t GetTimeStampSinceEpoch(DateTime time);
inline std::int32_t GetTimeStampSinceEpoch(std::int64_t ticks) { return GetTimeStampSinceEpoch(DateTime{ticks}); }
DateTime GetDateTimeFromTimeStampSinceEpoch(std::int32_t timeStamp);

// Counted from 1. Week 1 begins on the month's first Monday; the days before it belong to the previous month.
std::int32_t GetWeekNumberOfMonth(DateTime date);
}  // namespace ConfigData
