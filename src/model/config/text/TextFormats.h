// Numbers, durations and dates as texts for players.
#pragma once
#include <string>

#include "base/Time.h"
#include "model/config/ItemTypes.h"

namespace TextManager {
std::string GetTimerStringFromMilliseconds(std::int32_t milliseconds);  // "01:15.4"
std::string SeparateThousandsWithSpaces(std::int32_t number);           // "1 234 567", with non-breaking spaces
std::string SeparateThousandsWithSpaces(float number, bool decimals);
// The largest unit that isn't zero, and with an accuracy of 2 the next one, too: "2d 5h", "3h 20min", "1 DAY".
std::string ParseTimespan(TimeSpan span, int accuracy = 2, bool days = true, bool hours = true, bool minutes = true,
                          bool seconds = true);

std::string GetDaysText(std::int32_t days);  // "1 day", "2 days"
std::string GetDaySuffix(DateTime date);     // "st", "nd", "rd", "th"; "." outside English
std::string GetOrderSuffix(std::int32_t number);
inline constexpr std::int32_t countedPlaces = 999;
// Places count from 0: "1" and the text `after` it, "999+" for all places after that, "-" for a negative one.
std::string GetPlaceText(std::int32_t place, std::string_view after = "");
std::string GetMonthName(DateTime date);
std::string GetMonthName(std::int32_t month);  // from 1
std::string GetNumberAsRomanNumeral(std::int32_t number);
std::string GetCurrencyText(Currency currency, std::int32_t amount);
}  // namespace TextManager

namespace LocalizationHelper {
inline std::string GetDay() { return "d"; }
inline std::string GetHour() { return "h"; }
inline std::string GetMinute() { return "m"; }
inline std::string GetSecond() { return "s"; }
}  // namespace LocalizationHelper

namespace StringHelper {
std::string GetRatingsAverageString(float rating);  // "4.3"
}
