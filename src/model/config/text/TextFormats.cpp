#include "model/config/text/TextFormats.h"

#include "model/config/Device.h"
#include "model/config/text/TextManager.h"

namespace {
constexpr const char* unbreakableBlank = "\u00A0";

bool IsEnglish() { return ConfigData::languageSelection == int(TextManager::LanguageSelection::English); }

std::string Amount(int amount, const char* one, const char* many) {
    return fmt::format("{} {}", amount, Text(amount == 1 ? one : many));
}

// Puts spaces between groups of three digits, before the decimal point.
std::string Grouped(std::string digits) {
    const std::size_t end = std::min(digits.find('.'), digits.size()), start = digits.starts_with('-') ? 1 : 0;
    for (std::size_t i = end; i > start + 3;) digits.insert(i -= 3, unbreakableBlank);
    return digits;
}

// Rounds halves away from zero, as people do.
double Rounded(double number, int decimals) {
    const double factor = std::pow(10, decimals);
    return std::round(number * factor) / factor;
}
}  // namespace

std::string TextManager::GetTimerStringFromMilliseconds(std::int32_t milliseconds) {
    const TimeSpan span{milliseconds * TimeSpan::ticksPerMillisecond};
    return fmt::format("{:02}:{:02}.{}", int(span.TotalMinutes()), span.Seconds(), span.Milliseconds() / 100);
}

std::string TextManager::SeparateThousandsWithSpaces(std::int32_t number) { return Grouped(std::to_string(number)); }

std::string TextManager::SeparateThousandsWithSpaces(float number, bool decimals) {
    return Grouped(fmt::format("{:.{}f}", Rounded(number, decimals ? 2 : 0), decimals ? 2 : 0));
}

std::string TextManager::ParseTimespan(TimeSpan span, int accuracy, bool days, bool hours, bool minutes, bool seconds) {
    const bool isExact = accuracy >= 2;
    if (span.Days() >= 1)
        return isExact && hours ? fmt::format("{}d {}h", span.Days(), span.Hours())
                                : Amount(span.Days(), "DAY", "DAYS");
    if (span.Hours() >= 1)
        return isExact && minutes ? fmt::format("{}h {}min", span.Hours(), span.Minutes())
                                  : Amount(span.Hours(), "HOUR", "HOURS");
    if (span.Minutes() >= 1) {
        if (isExact && seconds) return fmt::format("{}min {}s", span.Minutes(), span.Seconds());
        if (minutes) return fmt::format("{} min", span.Minutes());
    } else {
        if (seconds) return fmt::format("{} sec", std::max(span.Seconds(), 0));
        if (minutes) return "0 " + Text("MINUTES");
    }
    return hours ? "0 " + Text("HOURS") : days ? "0 " + Text("DAYS") : "";
}

std::string TextManager::GetDaysText(std::int32_t days) {
    return Text(days == 1 ? "X_DAY" : "X_DAYS", {std::to_string(days)});
}

std::string TextManager::GetDaySuffix(DateTime date) { return GetOrderSuffix(date.Day()); }

std::string TextManager::GetOrderSuffix(std::int32_t number) {
    if (!IsEnglish()) return ".";
    const int last = std::abs(number % 10);
    if (last == 0 || last > 3 || std::abs(number / 10 % 10) == 1) return "th";
    return last == 1 ? "st" : last == 2 ? "nd" : "rd";
}

std::string TextManager::GetPlaceText(std::int32_t place, std::string_view after) {
    if (place < 0) return "-";
    return place < countedPlaces ? std::to_string(place + 1).append(after) : "999+";
}

std::string TextManager::GetMonthName(DateTime date) { return GetMonthName(date.Month()); }

std::string TextManager::GetMonthName(std::int32_t month) {
    static const std::string keys[] = {"MONTH_JAN", "MONTH_FEB", "MONTH_MAR", "MONTH_APR", "MONTH_MAY", "MONTH_JUN",
                                       "MONTH_JUL", "MONTH_AUG", "MONTH_SEP", "MONTH_OCT", "MONTH_NOV", "MONTH_DEC"};
    return month < 1 || month > 12 ? "" : Text(keys[month - 1]);
}

std::string TextManager::GetNumberAsRomanNumeral(std::int32_t number) {
    static constexpr std::pair<int, const char*> letters[] = {
        {1000, "M"}, {900, "CM"}, {500, "D"}, {400, "CD"}, {100, "C"}, {90, "XC"}, {50, "L"},
        {40, "XL"},  {10, "X"},   {9, "IX"},  {5, "V"},    {4, "IV"},  {1, "I"}};
    std::string numeral;
    for (const auto& [value, letter] : letters)
        for (; number >= value; number -= value) numeral += letter;
    return numeral;
}

std::string TextManager::GetCurrencyText(Currency currency, std::int32_t amount) {
    // Polish has one plural for 2 to 4, also in 22 and so on, and another for 5 or more.
    const int last = std::abs(amount) % 10, lastTwo = std::abs(amount) % 100;
    const bool isFew = last >= 2 && last <= 4 && lastTwo / 10 != 1;
    if (currency == Currency::RediDore) return Text(amount == 1 ? "REDIDORE" : isFew ? "REDIDORES" : "REDIDORES_MANY");
    if (currency == Currency::Gem) return Text(amount == 1 ? "GEM" : isFew ? "GEMS_FEW" : "GEMS");
    return "";
}

std::string StringHelper::GetRatingsAverageString(float rating) { return fmt::format("{:.1f}", Rounded(rating, 1)); }
