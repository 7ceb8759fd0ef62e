#include <gtest/gtest.h>

#include "base/EnumNames.h"
#include "model/config/blocks/BlockTable.h"
#include "model/config/rules/ItemPackCalendar.h"
#include "model/data/EventDates.h"
#include "model/data/ItemPacks.h"
#include "model/transport/BrindleTime.h"

using enum WorldRandomEventType;

namespace {
struct Calendar : testing::Test {
    // Events follow the server's clock, which can be set to any date.
    static void SetNow(int year, int month, int day, int hour = 12, int minute = 0) {
        BrindleTime::SetTimeOffset(DateTime::FromDate(year, month, day, hour, minute), 0, 0);
    }
    ~Calendar() override { BrindleTime::SetTimeOffset(DateTime::UtcNow(), 0, 0); }
};
DateTime Morning(int year, int month, int day) { return DateTime::FromDate(year, month, day, 8); }
}  // namespace

TEST_F(Calendar, FindsWhenEventsStart) {
    struct Case {
        int year, month, day;
        WorldRandomEventType event;
        DateTime start;
    };
    const Case cases[] = {
        {2024, 2, 10, ValentinesDay, Morning(2024, 2, 7)},  // the Wednesday of the week before
        {2024, 1, 2, StPatricks, Morning(2024, 3, 6)},
        {2024, 12, 1, StPatricks, Morning(2025, 3, 12)},
        {2024, 5, 1, HalloweenTower, Morning(2024, 10, 16)},
        {2024, 5, 1, ThanksGiving, Morning(2024, 11, 27)},
        {2025, 1, 2, VantoraAnniversary, Morning(2025, 1, 24)},
        {2025, 6, 15, FridayTheThirteenth, Morning(2026, 2, 12)},
        {2025, 7, 5, FlowersOfSummer, Morning(2025, 7, 11)},  // a Saturday: the coming Friday
        {2025, 8, 31, FlowersOfSummer, Morning(2026, 7, 3)},
        {2025, 5, 8, SuperHero, Morning(2025, 6, 5)},
        {2025, 5, 8, NetherBossWraith, Morning(2025, 5, 14)},
        {2025, 12, 30, FishingPiranha, Morning(2026, 1, 28)},
        {2020, 3, 28, GraffitiBoost, Morning(2020, 4, 3)},
        {2026, 9, 10, PotionBoost, Morning(2026, 9, 11)},  // small events run from Friday for three days
        {2026, 9, 13, PotionBoost, Morning(2026, 9, 11)},
        {2026, 9, 14, PotionBoost, Morning(2026, 11, 27)},
        {2040, 1, 1, EasterEggHunt, Morning(3000, 1, 1)},
        {2025, 1, 1, ButterflyEvent, DateTime::MaxValue()},
    };
    for (const Case& each : cases) {
        SetNow(each.year, each.month, each.day);
        EXPECT_NEAR((EventDates::GetEventStartDateTime(each.event) - each.start).TotalHours(), 0, 0.01)
            << int(each.event) << " " << each.year << "-" << each.month;
    }
}

TEST_F(Calendar, NewYearIsOnBothSidesOfMidnight) {
    using enum WorldFakeRandomEventType;
    SetNow(2026, 1, 2, 7, 50);
    EXPECT_TRUE(EventDates::IsEventActive(Fireworks));
    SetNow(2026, 1, 2, 8, 10);
    EXPECT_FALSE(EventDates::IsEventActive(Fireworks));
    SetNow(2025, 12, 26);
    EXPECT_TRUE(EventDates::IsEventActive(Fireworks));
    EXPECT_TRUE(EventDates::IsEventActive(XmasSnowflakes));
    SetNow(2026, 1, 1, 9);
    EXPECT_FALSE(EventDates::IsEventActive(XmasSnowflakes));
}

// The calendar cuts some events short, such as one that begins at the end of a month.
TEST_F(Calendar, EventsRunUntilTheEndThatPlayersAreTold) {
    for (SetNow(2024, 1, 1); BrindleTime::Get().Year() < 2030;) {
        const DateTime now = BrindleTime::Get();
        for (int i = 0; i < int(END_OF_THE_ENUM); i++) {
            const auto event = WorldRandomEventType(i);
            if (!EventDates::IsEventActive(event)) continue;
            const DateTime end = EventDates::GetNextEventEndDateTime(event);
            EXPECT_TRUE(EventDates::IsEventActive(event, end.AddSeconds(-1)) && !EventDates::IsEventActive(event, end))
                << NameOf(event) << " on day " << now.DayOfYear() << " of " << now.Year();
        }
        BrindleTime::SetTimeOffset(now.AddDays(1), 0, 0);
    }
    SetNow(2026, 5, 7, 9);
    EXPECT_EQ(EventDates::GetNextEventEndDateTime(SuperHero), DateTime::FromDate(2026, 5, 8));
}

// A pet may bring home today what it found months ago, during an event.
TEST_F(Calendar, KnowsWhichEventsRanLongAgo) {
    SetNow(2026, 12, 24);
    EXPECT_TRUE(EventDates::IsEventActive(HalloweenSpirits, Morning(2026, 11, 1)));
    EXPECT_FALSE(EventDates::IsEventActive(HalloweenSpirits, Morning(2026, 12, 1)));
    EXPECT_TRUE(EventDates::IsEventActive(GraffitiBoost, Morning(2020, 4, 4)));
}

TEST_F(Calendar, ContestsTakeEntriesForTwoDays) {
    EventDates::SetTheBestSetValues({{Morning(2025, 3, 1), "Pirates"}, {Morning(2025, 3, 15), "Hearts"}});
    SetNow(2025, 3, 2);
    EXPECT_TRUE(EventDates::IsTheBestSetEntryPhaseRunning());
    EXPECT_EQ(EventDates::GetCurrentTheBestSetTheme(), "Pirates");
    SetNow(2025, 3, 4);
    EXPECT_FALSE(EventDates::IsTheBestSetEntryPhaseRunning());
    SetNow(2025, 3, 10);
    EXPECT_EQ(EventDates::GetCurrentTheBestSetTheme(), "");
    EXPECT_EQ(EventDates::GetTheBestSetStartTime(false), Morning(2025, 3, 15));
    EXPECT_EQ(EventDates::GetPreviousTheBestSetStartTime(), Morning(2025, 3, 1));
    EXPECT_EQ(EventDates::GetTheBestSetThemeFromTicks(Morning(2024, 3, 16).ticks), "Hearts");  // the same every year
}

TEST_F(Calendar, YearlyContestsGoOnOverNewYear) {
    EventDates::SetTheBestSetValues({{Morning(2024, 1, 4), "First", true}, {Morning(2024, 12, 27), "Last", true}});
    SetNow(2025, 12, 28);
    EXPECT_EQ(EventDates::GetCurrentTheBestSetTheme(), "Last");
    EXPECT_EQ(EventDates::GetTheBestSetStartTime(true), Morning(2026, 1, 4));
    SetNow(2026, 1, 1);
    EXPECT_EQ(EventDates::GetCurrentTheBestSetTheme(), "Last");
    SetNow(2026, 1, 5);
    EXPECT_EQ(EventDates::GetCurrentTheBestSetTheme(), "First");
    EXPECT_EQ(EventDates::GetPreviousTheBestSetStartTime(), Morning(2025, 12, 27));
    EXPECT_EQ(EventDates::GetEndedTheBestSets().front(), Morning(2025, 12, 27));
}

TEST_F(Calendar, SeasonalPacksRunOverNewYear) {
    using ConfigData::IsOnceAYearItemPackActive;
    const auto isSold = [](const char* pack, int year, int month, int day) {
        SetNow(year, month, day);
        return IsOnceAYearItemPackActive(pack, BrindleTime::Get());
    };
    EXPECT_TRUE(isSold("WinterOrb", 2025, 12, 15));
    EXPECT_TRUE(isSold("WinterOrb", 2026, 1, 15));
    EXPECT_TRUE(isSold("WinterOrb", 2028, 2, 28));  // a leap year
    EXPECT_FALSE(isSold("WinterOrb", 2026, 3, 15));
    EXPECT_TRUE(isSold("Sun", 2026, 8, 30));
    EXPECT_FALSE(isSold("GoldenPopsicleStatue", 2026, 7, 1));  // sold by an event, not by the season
}

TEST_F(Calendar, LuckyLuresAreSoldOnStPatricksOnly) {
    const bool wasInited = std::exchange(ConfigData::blocksAreInited, true);  // otherwise no item is available yet
    ItemPack pack{.id = "LureBooster"};
    const auto hasLuckyLure = [&] {
        ConfigData::AdjustItemPackToCalendar(pack);
        return !pack.randomDropsBucket1.empty();
    };
    SetNow(2024, 3, 10);
    EXPECT_TRUE(hasLuckyLure());
    SetNow(2024, 5, 10);
    EXPECT_FALSE(hasLuckyLure());
    ConfigData::blocksAreInited = wasInited;
}
