#include "model/player/AwardTexts.h"

#include "base/Time.h"
#include "model/config/Device.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"

namespace {
bool IsEnglish() { return ConfigData::languageSelection == int(TextManager::LanguageSelection::English); }

// A week belongs to the year that holds its Thursday.
int IsoWeek(DateTime date) {
    const int daysSinceMonday = (date.DayOfWeek() + 6) % 7;
    return (date.AddDays(3 - daysSinceMonday).DayOfYear() - 1) / 7 + 1;
}
}  // namespace

std::string AwardTexts::Name(const std::string& name) { return name.empty() ? Text("UNKNOWN") : name; }

std::string AwardTexts::Day(std::int64_t ticks) {
    if (ticks == 0) return Text("UNKNOWN");
    const DateTime date = DateTime::FromTicks(ticks);
    if (!IsEnglish()) return fmt::format("{}.{}.{}", date.Day(), date.Month(), date.Year());
    return fmt::format("{}{} of {} {}", date.Day(), TextManager::GetDaySuffix(date), TextManager::GetMonthName(date),
                       date.Year());
}

std::string AwardTexts::Month(std::int64_t ticks) {
    if (ticks == 0) return Text("UNKNOWN");
    const DateTime date = DateTime::FromTicks(ticks);
    if (!IsEnglish()) return fmt::format("{}/{}", date.Month(), date.Year());
    return fmt::format("{} {}", TextManager::GetMonthName(date), date.Year());
}

std::string AwardTexts::WeekAndYear(std::int64_t ticks) {
    const DateTime date = DateTime::FromTicks(ticks);
    return fmt::format("{}/{}", IsoWeek(date), date.Year());
}

std::string AwardTexts::DayMonthAndYear(std::int64_t ticks) {
    const DateTime date = DateTime::FromTicks(ticks);
    return fmt::format("{}/{}/{}", date.Day(), date.Month(), date.Year());
}
