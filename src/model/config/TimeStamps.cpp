#include "model/config/TimeStamps.h"

#include "base/Numbers.h"
#include "model/config/Times.h"
#include "model/transport/BrindleTime.h"

std::int32_t ConfigData::GetCurrentTimeStampSinceEpoch() { return GetTimeStampSinceEpoch(BrindleTime::Get()); }

std::int32_t ConfigData::GetTimeStampSinceEpoch(DateTime time) {
    return Clamped<std::int32_t>((time - epoch).ticks / TimeSpan::ticksPerSecond);
}

DateTime ConfigData::GetDateTimeFromTimeStampSinceEpoch(std::int32_t timeStamp) {
    return epoch + TimeSpan{timeStamp * TimeSpan::ticksPerSecond};
}

static DateTime FirstMonday(int year, int month) {
    const DateTime first = DateTime::FromDate(year, month, 1);
    return first.AddDays((8 - first.DayOfWeek()) % 7);
}

std::int32_t ConfigData::GetWeekNumberOfMonth(DateTime date) {
    DateTime monday = FirstMonday(date.Year(), date.Month());
    if (monday > date.Date())
        monday = date.Month() == 1 ? FirstMonday(date.Year() - 1, 12) : FirstMonday(date.Year(), date.Month() - 1);
    return (date.Date() - monday).Days() / 7 + 1;
}
