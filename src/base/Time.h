// Dates and time spans in ticks of 100 ns; dates count them from 0001-01-01 00:00, as in records and messages.
#pragma once
#include <compare>
#include <cstdint>

struct TimeSpan {
    static constexpr std::int64_t ticksPerSecond = 10'000'000, ticksPerMillisecond = 10'000;
    static constexpr std::int64_t ticksPerMinute = 60 * ticksPerSecond, ticksPerHour = 60 * ticksPerMinute;
    static constexpr std::int64_t ticksPerDay = 24 * ticksPerHour;

    std::int64_t ticks = 0;

    // Values out of range give the longest span.
    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    constexpr double TotalSeconds() const { return double(ticks) / ticksPerSecond; }
    constexpr double TotalMilliseconds() const { return double(ticks) / ticksPerMillisecond; }
    constexpr double TotalMinutes() const { return double(ticks) / ticksPerMinute; }
    constexpr double TotalHours() const { return double(ticks) / ticksPerHour; }
    constexpr double TotalDays() const { return double(ticks) / ticksPerDay; }
    constexpr int Days() const { return int(ticks / ticksPerDay); }
    constexpr int Hours() const { return int(ticks / ticksPerHour % 24); }
    constexpr int Minutes() const { return int(ticks / ticksPerMinute % 60); }
    constexpr int Seconds() const { return int(ticks / ticksPerSecond % 60); }
    constexpr int Milliseconds() const { return int(ticks / ticksPerMillisecond % 1000); }

    constexpr TimeSpan operator+(TimeSpan o) const { return {ticks + o.ticks}; }
    constexpr TimeSpan operator-(TimeSpan o) const { return {ticks - o.ticks}; }
    constexpr TimeSpan operator-() const { return {-ticks}; }
    constexpr auto operator<=>(const TimeSpan&) const = default;
};

// Sums and differences are clamped to the range from year 1 to the last moment of year 9999.
struct DateTime {
    static constexpr std::int64_t maxTicks = 3'155'378'975'999'999'999;
    static constexpr std::int64_t unixEpochTicks = 621'355'968'000'000'000;

    std::int64_t ticks = 0;

    static DateTime FromTicks(std::int64_t ticks);  // clamped to the range
    static DateTime FromDate(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
    static DateTime UtcNow();
    static constexpr DateTime MinValue() { return {0}; }
    static constexpr DateTime MaxValue() { return {maxTicks}; }

    int Year() const;
    int Month() const;
    int Day() const;
    int DayOfWeek() const;  // Sunday 0 to Saturday 6
    int DayOfYear() const;
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    DateTime Date() const { return {ticks - ticks % TimeSpan::ticksPerDay}; }
    TimeSpan TimeOfDay() const { return {ticks % TimeSpan::ticksPerDay}; }

    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    constexpr TimeSpan operator-(DateTime other) const { return {ticks - other.ticks}; }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
    DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
    constexpr auto operator<=>(const DateTime&) const = default;
};

// Seconds on a clock that never jumps.
double MonotonicSeconds();
