#include "model/data/EventDates.h"

#include <algorithm>
#include <cmath>

#include "model/data/CardSeasonData.h"
#include "model/data/FishingTournamentRules.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"

using enum WorldRandomEventType;
using CalendarEvent = WorldFakeRandomEventType;

namespace {
constexpr int Monday = 1, Wednesday = 3, Thursday = 4, Friday = 5;
constexpr int startHour = 8, countdownHours = 72, contestHours = 144;

DateTime Morning(int year, int month, int day) { return DateTime::FromDate(year, month, day, startHour); }
DateTime NextWeekday(DateTime date, int weekday) { return date.AddDays((weekday - date.DayOfWeek() + 7) % 7); }
DateTime MondayBefore(DateTime date) { return date.AddDays(-((date.DayOfWeek() - Monday + 7) % 7)); }
// Months beyond 12 belong to the next year.
DateTime MorningOfMonth(int year, int month, int day) {
    return month > 12 ? Morning(year + 1, month - 12, day) : Morning(year, month, day);
}

// --- Once a year
struct MonthAndDay {
    int month, day;
};
constexpr int firstListedYear = 2020;
constexpr MonthAndDay easterStarts[] = {{4, 1}, {3, 24}, {4, 6},  {3, 29}, {3, 20},
                                        {4, 9}, {3, 25}, {3, 17}, {4, 5},  {3, 21}};
constexpr MonthAndDay chineseNewYearStarts[] = {{1, 24}, {2, 11}, {1, 31}, {1, 21}, {2, 9},
                                                {1, 28}, {2, 16}, {2, 5},  {1, 25}, {2, 12}};
DateTime Listed(const MonthAndDay (&starts)[10], int year, DateTime otherwise) {
    if (year < firstListedYear || year >= firstListedYear + 10) return otherwise;
    const MonthAndDay start = starts[year - firstListedYear];
    return Morning(year, start.month, start.day);
}

DateTime StPatricksOf(int year) { return MondayBefore(Morning(year, 3, 17)).AddDays(-5); }
DateTime EasterOf(int year) { return Listed(easterStarts, year, Morning(3000, 1, 1)); }
DateTime HalloweenOf(int year) { return MondayBefore(Morning(year, 10, 31)).AddDays(-12); }
DateTime ThanksGivingOf(int year) { return NextWeekday(Morning(year, 11, 1), Thursday).AddDays(20); }
DateTime AnniversaryOf(int year) { return NextWeekday(Morning(year, 1, 23), Friday); }
DateTime ValentinesOf(int year) { return MondayBefore(Morning(year, 2, 14)).AddDays(-5); }
DateTime ChineseNewYearOf(int year) { return Listed(chineseNewYearStarts, year, DateTime::MaxValue()); }

struct YearlyEvent {
    WorldRandomEventType event;
    int hours;
    int lastMonth;  // after it, the next year's event counts
    DateTime (*startOf)(int year);
};
constexpr YearlyEvent yearlyEvents[] = {
    {StPatricks, 336, 3, StPatricksOf},       {EasterEggHunt, 336, 5, EasterOf},
    {HalloweenSpirits, 672, 11, HalloweenOf}, {HalloweenTower, 672, 11, HalloweenOf},
    {ThanksGiving, 48, 11, ThanksGivingOf},   {VantoraAnniversary, 72, 1, AnniversaryOf},
    {ValentinesDay, 336, 2, ValentinesOf},    {ChineseNewYear, 48, 2, ChineseNewYearOf},
};

// --- Once a month, on the first, second … of a weekday
struct MonthlyEvent {
    WorldRandomEventType event;
    int hours, weekday, week, lastDay;
};
constexpr MonthlyEvent monthlyEvents[] = {{SuperHero, 168, Thursday, 1, 7},
                                          {FishingPiranha, 120, Wednesday, 4, 31},
                                          {NetherBossWraith, 120, Wednesday, 2, 31}};

// --- Small events, one each weekend in turn
constexpr WorldRandomEventType miniEventCycle[] = {ArchaeologyBoost, GraffitiBoost, FarmingFrenzy, CommissionEvent,
                                                   ClanXPBoost,      TreasureBoost, GoneFishing,   PotionBoost,
                                                   ButterflySeason,  ClanGemBoost,  RecycleEvent};

// This occurrence until its end, or with `getNext` until its start; then the next one.
DateTime Choose(DateTime now, bool getNext, DateTime start, int hours, DateTime next) {
    return now < start || (!getNext && now < start + TimeSpan::FromHours(hours)) ? start : next;
}

// One each weekend, for three days from Friday.
DateTime MiniEventStart(WorldRandomEventType event, DateTime now, bool getNext) {
    constexpr int count = std::size(miniEventCycle);
    const DateTime first = Morning(2020, 3, 27);
    const int week = std::max(int(std::floor((now - first).TotalDays() / 7)), 0);
    const bool isRunning = !getNext && now < first.AddDays(7.0 * week + 3);
    for (int later = isRunning ? 0 : 1; later <= count; later++)
        if (miniEventCycle[(week + later) % count] == event) return first.AddDays(7.0 * (week + later));
    return DateTime::MaxValue();
}

// For events that last over New Year: from `day` December until `hoursOfNewYear` hours into the new year.
DateTime DecemberStart(DateTime now, bool getNext, int day, int hoursOfNewYear) {
    const int year = now.Year();
    if (now >= Morning(year, 12, day).AddSeconds(3600)) return Morning(year + getNext, 12, day);
    if (!getNext && now < DateTime::FromDate(year, 1, 1) + TimeSpan::FromHours(hoursOfNewYear))
        return Morning(year - 1, 12, day);
    return Morning(year, 12, day);
}

// Begins on the Thursday before.
DateTime FridayTheThirteenthStart(DateTime now, bool getNext) {
    for (int month = 0; month < 1200; month++) {
        const int monthsSinceYear1 = now.Month() - 1 + month;
        const DateTime start = Morning(now.Year() + monthsSinceYear1 / 12, monthsSinceYear1 % 12 + 1, 12);
        if (start.DayOfWeek() == Thursday && Choose(now, getNext, start, 48, DateTime::MaxValue()) == start)
            return start;
    }
    return DateTime::MaxValue();
}

// Each Friday of July and August.
DateTime FlowersOfSummerStart(DateTime now, bool getNext) {
    if (now.Month() == 7 || now.Month() == 8) {
        const DateTime today = Morning(now.Year(), now.Month(), now.Day());
        const DateTime start = today.DayOfWeek() == Friday ? Choose(now, getNext, today, 72, today.AddDays(7))
                                                           : NextWeekday(today, Friday);
        if (start.Month() < 9) return start;
    }
    return NextWeekday(Morning(now.Year() + (now.Month() > 6), 7, 1), Friday);
}

// The contests as listed in the table, and with dates for the years around the one last asked for.
std::vector<EventDates::Contest> listed, dated;
int yearOfDated = 0;

const std::vector<EventDates::Contest>& ContestsAround(int year) {
    if (std::exchange(yearOfDated, year) == year) return dated;
    dated.clear();
    for (const EventDates::Contest& contest : listed) {
        const DateTime date = contest.start;
        if (!contest.isYearly) dated.push_back(contest);
        for (int of = year - 1; contest.isYearly && of <= year + 1; of++)
            if (date.Month() != 2 || date.Day() != 29 || Morning(of, 3, 1).DayOfYear() == 61)
                dated.push_back(
                    {DateTime::FromDate(of, date.Month(), date.Day(), date.Hour(), date.Minute(), date.Second()),
                     contest.theme});
    }
    std::ranges::stable_sort(dated, {}, &EventDates::Contest::start);
    return dated;
}
const std::vector<EventDates::Contest>& Contests() { return ContestsAround(BrindleTime::Get().Year()); }

const EventDates::Contest* ContestAt(DateTime time) {
    for (const auto& contest : ContestsAround(time.Year()))
        if (contest.start <= time && time < contest.start + TimeSpan::FromHours(contestHours)) return &contest;
    return nullptr;
}

DateTime StartOf(WorldRandomEventType event, DateTime now, bool getNext) {
    const int year = now.Year(), month = now.Month();
    for (const YearlyEvent& each : yearlyEvents)
        if (each.event == event) {
            const DateTime next = each.startOf(year + 1);
            return month <= each.lastMonth ? Choose(now, getNext, each.startOf(year), each.hours, next) : next;
        }
    for (const MonthlyEvent& each : monthlyEvents)
        if (each.event == event) {
            const auto startOf = [&](int ofMonth) {
                return NextWeekday(MorningOfMonth(year, ofMonth, 1), each.weekday).AddDays(7 * (each.week - 1));
            };
            const DateTime next = startOf(month + 1);
            return now.Day() <= each.lastDay ? Choose(now, getNext, startOf(month), each.hours, next) : next;
        }
    switch (event) {
        case Summer: return Morning(year, 7, 1);
        case CincoDeMayo: return Morning(year, 5, 4);
        case XmasSnowflakes: return DecemberStart(now, getNext, 10, 8);
        case FridayTheThirteenth: return FridayTheThirteenthStart(now, getNext);
        case FlowersOfSummer: return FlowersOfSummerStart(now, getNext);
        default: return MiniEventStart(event, now, getNext);
    }
}

template <class Event>
double Countdown(Event event) {
    const double hours = (EventDates::GetEventStartDateTime(event, true) - BrindleTime::Get()).TotalHours();
    return hours <= countdownHours ? hours : 0;
}
template <class Event>
DateTime EndOf(Event event, DateTime start) {
    const int hours = EventDates::GetEventDurationInHours(event);
    return start == DateTime::MaxValue() || hours == 0 ? DateTime::MinValue() : start + TimeSpan::FromHours(hours);
}
// Some events end early: at the first midnight at which the calendar has moved on to the next one.
DateTime RealEndOf(WorldRandomEventType event, DateTime start) {
    const DateTime planned = EndOf(event, start);
    if (planned == DateTime::MinValue()) return planned;
    for (DateTime midnight = start.Date().AddDays(1); midnight < planned; midnight = midnight.AddDays(1))
        if (StartOf(event, midnight, false) != start) return midnight;
    return planned;
}
}  // namespace

DateTime EventDates::GetEventStartDateTime(WorldRandomEventType event, bool getNext) {
    return StartOf(event, BrindleTime::Get(), getNext);
}
DateTime EventDates::GetEventStartDateTime(CalendarEvent event, bool getNext) {
    const DateTime now = BrindleTime::Get();
    switch (event) {
        case CalendarEvent::PetOwnersDay: return Morning(now.Year(), 4, 17);
        case CalendarEvent::FourthOfJuly: return Morning(now.Year(), 7, 3);
        case CalendarEvent::XmasCalendar: return DateTime::FromDate(now.Year(), 12, 1, 12);
        case CalendarEvent::Fireworks: return DecemberStart(now, getNext, 25, 24 + 8);
        case CalendarEvent::FishingTournament:
            return DateTime::FromTicks(FishingTournamentRules::GetNextTournamentStartTimeTicks());
        case CalendarEvent::TheBestSet: return GetTheBestSetStartTime(false);
        case CalendarEvent::CardSeason: return CardSeasonData::GetNextSeasonStart(now);
        default: return DateTime::MaxValue();
    }
}

std::int32_t EventDates::GetEventDurationInHours(WorldRandomEventType event) {
    for (const YearlyEvent& each : yearlyEvents)
        if (each.event == event) return each.hours;
    for (const MonthlyEvent& each : monthlyEvents)
        if (each.event == event) return each.hours;
    switch (event) {
        case Summer: return 1488;
        case XmasSnowflakes: return 528;
        case FridayTheThirteenth:
        case CincoDeMayo: return 48;
        case CommissionEvent:
        case FlowersOfSummer:
        case ArchaeologyBoost:
        case GraffitiBoost:
        case TreasureBoost: return 72;
        default: return 0;  // the server says when these run
    }
}

std::int32_t EventDates::GetEventDurationInHours(CalendarEvent event) {
    constexpr std::int32_t hours[] = {0, 48, 48, 600, 192, 48, 336, contestHours, 528};
    const auto index = std::size_t(event);
    return index < std::size(hours) ? hours[index] : 0;
}

DateTime EventDates::GetNextEventEndDateTime(WorldRandomEventType event) {
    return RealEndOf(event, GetEventStartDateTime(event));
}
DateTime EventDates::GetNextEventEndDateTime(CalendarEvent event) { return EndOf(event, GetEventStartDateTime(event)); }

bool EventDates::IsEventActive(WorldRandomEventType event, DateTime time) {
    const DateTime start = StartOf(event, time, false);
    return start <= time && time < EndOf(event, start);
}
bool EventDates::IsEventActive(WorldRandomEventType event) { return IsEventActive(event, BrindleTime::Get()); }
bool EventDates::IsEventActive(CalendarEvent event) {
    const DateTime now = BrindleTime::Get();
    return GetEventStartDateTime(event) <= now && now < GetNextEventEndDateTime(event);
}
bool EventDates::IsEventActiveWithRunningEventsCheck(WorldRandomEventType event) {
    const auto& running = StaticPlayer::currentWorldRandomEvents;
    const auto& ends = StaticPlayer::currentWorldRandomEventEndTimes;
    const auto index = std::size_t(std::ranges::find(running, event) - running.begin());
    if (index >= running.size()) return IsEventActive(event);
    return index >= ends.size() || ends[index] == DateTime::MinValue() || BrindleTime::Get() < ends[index];
}

double EventDates::GetCountdownToEventStartInHours(WorldRandomEventType event) { return Countdown(event); }
double EventDates::GetCountdownToEventStartInHours(CalendarEvent event) { return Countdown(event); }

void EventDates::SetTheBestSetValues(std::vector<Contest> values) {
    listed = std::move(values);
    yearOfDated = 0;
}

DateTime EventDates::GetTheBestSetStartTime(bool getNext) {
    const DateTime after = BrindleTime::Get() - TimeSpan::FromHours(getNext ? 0 : contestHours);
    for (const Contest& contest : Contests())
        if (contest.start > after) return contest.start;
    return DateTime::MaxValue();
}

DateTime EventDates::GetPreviousTheBestSetStartTime() {
    const DateTime current = GetTheBestSetStartTime(false);
    DateTime previous = DateTime::MaxValue();
    for (const Contest& contest : Contests()) {
        if (contest.start == current) return previous;
        previous = contest.start;
    }
    return DateTime::MaxValue();
}

std::string EventDates::GetCurrentTheBestSetTheme() {
    const Contest* contest = ContestAt(BrindleTime::Get());
    return contest ? contest->theme : "";
}

std::string EventDates::GetTheBestSetThemeFromTicks(std::int64_t ticks) {
    const auto time = DateTime::FromTicks(ticks);
    if (const Contest* contest = ContestAt(time); contest && !contest->theme.empty()) return contest->theme;
    // A contest of an earlier year: the themes are repeated on the same days.
    for (const Contest& contest : listed) {
        const DateTime date = contest.start;
        if (date.Month() == 2 && date.Day() == 29 && Morning(time.Year(), 3, 1).DayOfYear() == 60) continue;
        const auto start =
            DateTime::FromDate(time.Year(), date.Month(), date.Day(), date.Hour(), date.Minute(), date.Second());
        if (start <= time && time < start + TimeSpan::FromHours(contestHours)) return contest.theme;
    }
    return "";
}

bool EventDates::IsTheBestSetEntryPhaseRunning() {
    const double hours = (BrindleTime::Get() - GetTheBestSetStartTime(false)).TotalHours();
    return hours > 0 && hours < contestEntryHours;
}

std::vector<DateTime> EventDates::GetEndedTheBestSets() {
    std::vector<DateTime> ended;
    const DateTime latest = BrindleTime::Get() - TimeSpan::FromHours(contestHours);
    for (const Contest& contest : Contests())
        if (contest.start <= latest) ended.insert(ended.begin(), contest.start);
    return ended;
}
