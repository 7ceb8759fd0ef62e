// Who won a trophy, and when, as texts. Times are ticks; 0 means unknown.
#pragma once
#include <cstdint>
#include <string>

namespace AwardTexts {
std::string Name(const std::string& name);        // "Unknown" for an empty one
std::string Day(std::int64_t ticks);              // "21st of March 2021", "21.3.2021" outside English
std::string Month(std::int64_t ticks);            // "March 2021", "3/2021"
std::string WeekAndYear(std::int64_t ticks);      // "24/2023"
std::string DayMonthAndYear(std::int64_t ticks);  // "5/7/2020"
}  // namespace AwardTexts
