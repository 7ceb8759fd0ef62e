#include "base/Time.h"

#include <algorithm>
#include <chrono>

#include "base/Numbers.h"

using namespace std::chrono;

namespace {
constexpr int daysToUnixEpoch = int(DateTime::unixEpochTicks / TimeSpan::ticksPerDay);

year_month_day Calendar(std::int64_t ticks) {
    return sys_days(days(int(ticks / TimeSpan::ticksPerDay) - daysToUnixEpoch));
}
std::int64_t Ticks(clockid_t clock) {
    timespec now{};
    clock_gettime(clock, &now);
    return now.tv_sec * TimeSpan::ticksPerSecond + now.tv_nsec / 100;
}
}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) { return {Truncated<std::int64_t>(seconds * double(ticksPerSecond))}; }

DateTime DateTime::FromTicks(std::int64_t ticks) { return {std::clamp<std::int64_t>(ticks, 0, maxTicks)}; }

DateTime DateTime::FromDate(int y, int m, int d, int hour, int minute, int second) {
    const sys_days date = year(y) / month(unsigned(m)) / day(unsigned(d));
    const std::int64_t days = date.time_since_epoch().count() + daysToUnixEpoch;
    return FromTicks(days * TimeSpan::ticksPerDay + hour * TimeSpan::ticksPerHour + minute * TimeSpan::ticksPerMinute +
                     second * TimeSpan::ticksPerSecond);
}

DateTime DateTime::UtcNow() {
    static const std::int64_t atBoot = Ticks(CLOCK_REALTIME) - Ticks(CLOCK_BOOTTIME);
    return FromTicks(unixEpochTicks + atBoot + Ticks(CLOCK_BOOTTIME));
}

int DateTime::Year() const { return int(Calendar(ticks).year()); }
int DateTime::Month() const { return int(unsigned(Calendar(ticks).month())); }
int DateTime::Day() const { return int(unsigned(Calendar(ticks).day())); }
int DateTime::DayOfWeek() const { return int((ticks / TimeSpan::ticksPerDay + 1) % 7); }
int DateTime::DayOfYear() const { return int((ticks - FromDate(Year(), 1, 1).ticks) / TimeSpan::ticksPerDay) + 1; }

DateTime DateTime::operator+(TimeSpan span) const {
    std::int64_t sum = 0;
    if (__builtin_add_overflow(ticks, span.ticks, &sum)) return span.ticks < 0 ? MinValue() : MaxValue();
    return FromTicks(sum);
}

double MonotonicSeconds() { return duration<double>(steady_clock::now().time_since_epoch()).count(); }
