// The calendar of events, by the server's clock: when each starts and how long it lasts. An event without a date starts
// at DateTime::MaxValue(); one without a duration ends in the year 1.
#pragma once
#include <string>
#include <vector>

#include "base/Time.h"
#include "model/world/WorldEnums.h"

namespace EventDates {
// The start of the current event, or of the next one; with `getNext` never of the current one.
DateTime GetEventStartDateTime(WorldRandomEventType event, bool getNext = false);
DateTime GetEventStartDateTime(WorldFakeRandomEventType event, bool getNext = false);
std::int32_t GetEventDurationInHours(WorldRandomEventType event);
std::int32_t GetEventDurationInHours(WorldFakeRandomEventType event);
DateTime GetNextEventEndDateTime(WorldRandomEventType event);
DateTime GetNextEventEndDateTime(WorldFakeRandomEventType event);

bool IsEventActive(WorldRandomEventType event);
bool IsEventActive(WorldRandomEventType event, DateTime time);  // works for the past, too
bool IsEventActive(WorldFakeRandomEventType event);
bool IsEventActiveWithRunningEventsCheck(WorldRandomEventType event);  // the server can also run it without a date

// Hours until the start, for a countdown; 0 while it is more than three days away.
double GetCountdownToEventStartInHours(WorldRandomEventType event);
double GetCountdownToEventStartInHours(WorldFakeRandomEventType event);

// How many items there are to find in an event's hunt
inline constexpr int potsOfGems = 5, cartsOfSummer = 10;

// --- The contest for the best outfit: six days, of which the first two take entries
inline constexpr int contestEntryHours = 48;
struct Contest {
    DateTime start;
    std::string theme;      // a key of the texts
    bool isYearly = false;  // repeated every year on that day
};
void SetTheBestSetValues(std::vector<Contest> contests);
DateTime GetTheBestSetStartTime(bool getNext);  // of the current or next one
DateTime GetPreviousTheBestSetStartTime();
std::string GetCurrentTheBestSetTheme();  // empty while none runs
std::string GetTheBestSetThemeFromTicks(std::int64_t ticks);
bool IsTheBestSetEntryPhaseRunning();
std::vector<DateTime> GetEndedTheBestSets();  // their starts, newest first; about a year of them
}  // namespace EventDates
