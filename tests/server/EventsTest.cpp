// Which events are running, and what players are told about them.
#include "model/config/Economy.h"
#include "model/data/EventDates.h"
#include "model/player/StaticPlayer.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/RunningEvent.h"

using enum WorldRandomEventType;

TEST(Events, AreAnnouncedWithTheTimeTheyEnd) {
    TestServer server;
    TestClient ann(server, "ann");
    ann.LogIn();
    const auto running = [&](DateTime now) {
        BrindleTime::SetTimeOffset(now, 0, 0);
        const BSONObject news = ann.Ask(Message("WREU").Add(NetStrings::WorldRandomEventGetAllActive, true), "WREU");
        const auto types = news[NetStrings::WorldRandomEventGetAllActive].int32ListValue();
        const auto ends = news[NetStrings::Timestamp].int64ListValue();
        std::map<WorldRandomEventType, int> hoursLeft;
        for (std::size_t i = 0; i < std::min(types.size(), ends.size()); i++)
            hoursLeft[WorldRandomEventType(types[i])] = int((DateTime::FromTicks(ends[i]) - now).TotalHours());
        return hoursLeft;
    };
    using Running = std::map<WorldRandomEventType, int>;
    EXPECT_EQ(running(DateTime::FromDate(2026, 6, 16, 12)), Running());
    // The weekend's small event runs for three days from Friday at eight; the anniversary begins at the same time.
    EXPECT_EQ(running(DateTime::FromDate(2026, 1, 23, 7)), Running());
    const Running friday = running(DateTime::FromDate(2026, 1, 23, 9));
    EXPECT_EQ(friday.size(), 2u);
    for (const auto& [event, hours] : friday) EXPECT_EQ(hours, 71) << int(event);
    EXPECT_TRUE(friday.contains(VantoraAnniversary));
    EXPECT_EQ(running(DateTime::FromDate(2026, 1, 26, 9)), Running());
    EXPECT_EQ(running(DateTime::FromDate(2026, 2, 14, 12))[ValentinesDay], 92) << "it lasts two weeks";
    EXPECT_EQ(running(DateTime::FromDate(2026, 5, 7, 9))[SuperHero], 15) << "the calendar ends it early";
    const auto hasCalendar = [&](int month) {
        BrindleTime::SetTimeOffset(DateTime::FromDate(2026, month, 10, 13), 0, 0);
        return ann.Ask(Message("WREU").Add(NetStrings::WorldRandomEventGetAllActive, true), "WREU")
            .ContainsKey("FEAL0");
    };
    EXPECT_TRUE(hasCalendar(12));
    EXPECT_FALSE(hasCalendar(6));
}

// When an event begins, players in a world or in the menu are told at once, and it takes effect immediately.
TEST(Events, PlayersAreToldWhenOneBegins) {
    TestServer server;
    TestClient ann(server, "ann", "MEADOW"), ben(server, "ben");
    ann.Ask({Message("RtP")});
    ben.LogIn();
    ben.Ask(Message("WREU").Add(NetStrings::WorldRandomEventGetAllActive, true), "WREU");
    const auto hear = [&] {
        std::pair<int, int> news;
        const auto count = [](TestClient& client, int& heard) {
            for (const BSONObject& each : client.Ask()) heard += each["ID"].stringValue() == "WREU";
        };
        for (const double end = MonotonicSeconds() + 0.6; MonotonicSeconds() < end;)
            count(ann, news.first), count(ben, news.second);
        return news;
    };
    hear();
    EXPECT_EQ(hear(), std::pair(0, 0));
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 1, 23, 9), 0, 0);
    EXPECT_EQ(hear(), std::pair(1, 1));
    BrindleTime::SetTimeOffset(DateTime::FromDate(2026, 6, 16, 12), 0, 0);
    EXPECT_EQ(hear(), std::pair(1, 1)) << "the end is announced, too";
}

// The server's prices and rewards depend on the events that it knows.
TEST(Events, AffectPricesAndRewardsWhileTheyRun) {
    TestServer server;
    TestClient ann(server, "ann", "MEADOW");
    EXPECT_FLOAT_EQ(ConfigData::auctionCurrentCommission, 0.1f);
    {
        const RunningEvent cheap(server, "CommissionEvent");
        EXPECT_FLOAT_EQ(ConfigData::auctionCurrentCommission, 0.07f);
        EXPECT_GT(StaticPlayer::currentWorldRandomEventEndTimes.at(0), BrindleTime::Get());
    }
    EXPECT_FLOAT_EQ(ConfigData::auctionCurrentCommission, 0.1f);
    EXPECT_TRUE(StaticPlayer::currentWorldRandomEvents.empty());
}
