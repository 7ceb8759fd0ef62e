#include <list>

#include "localserver/Course.h"
#include "localserver/Options.h"
#include "localserver/Runs.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

namespace {
Room* FindOne(Session& session, const WorldItem&) {
    Room* waiting =
        FindRun(session.server, WorldType::DailyQuest, [](const Room& run) { return run.players.size() < 2; });
    return waiting ? waiting : &MakeRun(session.server, WorldType::DailyQuest, [](World&) {});
}
const RunKind ENTRY{WorldType::DailyQuest, FindOne};

// An empty course for three players. Players who joined the server later pay more.
int wantedVariant = 0;
std::optional<int> TakeGems(Session& session, const Course&) {
    const int price = 10 * session.account->number;
    session.account->isChanged = true;
    return session.account->record.UseGemsIfPossible(price) == UseResult::Success ? std::optional(price) : std::nullopt;
}
const CourseKind trial{.world = WorldType::Tutorial,
                       .number = 99,
                       .build = [](World&, int) {},
                       .figures = [](const Course& course) { return std::vector{course.variant}; },
                       .pay = TakeGems,
                       .lost = [](const Course& course, const Loser& loser) -> std::optional<Message> {
                           return course.News(3, loser.account);
                       },
                       .timeIsUp = [](Session& player) { player.Send(Message("late")); },
                       .mostPlayers = 3};
Room* FindTrial(Session& session, const WorldItem&) { return &Course::Find(session.server, trial, wantedVariant); }
const RunKind way{WorldType::Tutorial, FindTrial};

class Trial : public testing::Test {
protected:
    Trial() {
        ServerOption::Set("--wait", "15");
        for (TestClient* each : {&ann, &ben, &cid, &dora}) each->LogIn();
    }
    ~Trial() override { wantedVariant = 0; }
    Room& Join(TestClient& client) {
        client.Ask(Message("TTjW").Add("W", "TUTORIAL"), "TTjW");
        return *server.server->FindSession(client.playerId)->room;
    }
    void Load(TestClient& client) {
        client.Ask(Message("Gw").Add("eID", "").Add("W", "TUTORIAL"), "Gw");
        client.Ask({Message("rOP")});
        client.Ask({Message("RtP")});
    }
    static std::string WorldAfterMenu(TestClient& client) {
        for (const BSONObject& each : client.Ask({Message("WREU").Add(NetStrings::WorldRandomEventGetAllActive, true)}))
            if (each["ID"].stringView() == "TTjW" && each.ContainsKey("CwID"))
                return each[NetStrings::WorldNameKey].stringValue();
        return "";
    }
    std::string After(double seconds) {
        return server.Changes(
            [&] {
                BrindleTime::SetTimeOffset(BrindleTime::Get().AddSeconds(seconds), 0, 0);
                for (int i = 0; i < 3; i++) usleep(60'000), server.Step(1);
            },
            {.words = true});
    }

    TestServer server;
    TestClient ann{server, "ann"}, ben{server, "ben"}, cid{server, "cid"}, dora{server, "dora"};
};
}  // namespace

TEST(Runs, AreSharedAndEndWithTheirLastPlayer) {
    TestServer server;
    TestClient anna{server, "anna"}, ben{server, "ben"}, cid{server, "cid"};
    for (TestClient* each : {&anna, &ben, &cid}) {
        each->LogIn();
        each->Ask(Message("TTjW").Add("W", "DAILYQUEST"), "TTjW");
    }
    EXPECT_EQ(server.server->runs.size(), 2u);
    ben.Ask(Message("LW"), "LW");
    EXPECT_EQ(server.server->runs.size(), 2u);
    anna.Ask(Message("TTjW").Add("W", "MEADOW"), "TTjW");
    EXPECT_EQ(server.server->runs.size(), 1u);
    EXPECT_FALSE(server.server->IsWorldKnown("DAILYQUEST"));
}

TEST_F(Trial, FriendsWithTheSameChoiceShareACourseUntilItIsFullOrBegins) {
    Room& first = Join(ann);
    Join(cid);
    EXPECT_EQ(&Join(ben), &first) << "there was one place left";
    EXPECT_NE(&Join(dora), &first);
    ben.Ask(Message("TTjW").Add("W", "DAILYQUEST"), "TTjW");
    EXPECT_EQ(server.server->FindSession(ben.playerId)->room->world.worldType, WorldType::DailyQuest);
    wantedVariant = 1;
    EXPECT_NE(&Join(dora), &first) << "she has chosen another variant";
    wantedVariant = 0;
    EXPECT_EQ(&Join(dora), &first);
    first.Of<Course>().phase = Course::Phase::GettingReady;
    EXPECT_NE(&Join(ben), &first);
}

TEST_F(Trial, ACourseWaitsOnceBeginsForAllAndHasATimeLimit) {
    for (TestClient* each : {&ann, &ben, &cid}) Join(*each);
    const auto begin = [&](TestClient& client) { return server.Changes([&] { Load(client); }, {.words = true}); };
    EXPECT_EQ(begin(ann), "ann: gems 4000 > 3990; ann hears SWD(SWDt=99 SWDe=1) SWD(SWDt=99 SWDe=7 T=1)");
    EXPECT_EQ(After(10), "");
    EXPECT_THAT(begin(ben), testing::StartsWith("ben: gems 4000 > 3980; "));
    ann.Ask(Message("LW"), "LW");
    Join(ann);
    EXPECT_THAT(begin(ann), testing::StartsWith("ann hears ")) << "she paid before she left";
    const auto all = [](const std::string& news) { return "ann hears " + news + "; ben hears " + news; };
    EXPECT_EQ(After(6), all("SWD(SWDt=99 SWDe=7 T=2)")) << "it doesn't wait longer for latecomers";
    EXPECT_EQ(
        After(5),
        "ann hears SWD(SWDt=99 SWDe=2 fIDs=[ben ann] GAmt=10); ben hears SWD(SWDt=99 SWDe=2 fIDs=[ben ann] GAmt=20)");
    const Course& course = server.server->FindSession(ann.playerId)->room->Of<Course>();
    EXPECT_LT(course.TicksSinceStart(), 2 * TimeSpan::ticksPerSecond) << "the time doesn't include the countdown";
    EXPECT_THAT(begin(cid), testing::EndsWith("SWD(SWDt=99 SWDe=2 fIDs=[ben cid ann] GAmt=30)")) << "late, but in time";
    EXPECT_EQ(After(1790), "");
    EXPECT_THAT(After(12),
                testing::StartsWith("ann hears SWD(SWDt=99 SWDe=3 TID=ben) SWD(SWDt=99 SWDe=3 TID=cid) late() "
                                    "SWD(SWDt=99 SWDe=3 TID=ann); "));
    EXPECT_EQ(After(12), "") << "it ends only once";
}

TEST_F(Trial, AfterALostConnectionTheRunGoesOnUnchanged) {
    for (TestClient* each : {&ann, &ben}) Join(*each), Load(*each);
    After(16), After(6);
    const auto record = [&]() -> PlayerData& { return server.server->FindAccount(ann.playerId)->record; };
    const int health = record().health / 2;
    record().HitPlayer(health, true, false);
    record().giftBoxesAccessed = {7};
    std::list<TestClient> phones;
    for (int tunnel = 0; tunnel < 5; tunnel++) {
        TestClient& again = phones.emplace_back(server, ann);
        server.Pass(14);
        EXPECT_EQ(ben.Heard(), "PL") << "she hasn't lost yet";
        ASSERT_EQ(WorldAfterMenu(again), "TUTORIAL");
        EXPECT_EQ(server.Changes([&] { Load(again); }), "") << "she has already paid";
        EXPECT_THAT(again.Heard(), testing::HasSubstr("SHb"));
        EXPECT_EQ(record().health, health) << "reconnecting doesn't heal";
        EXPECT_EQ(record().giftBoxesAccessed, std::vector{7});
        ben.Heard();
    }
    TestClient last(server, ann);
    server.Pass(10);
    EXPECT_EQ(ben.Heard(), "PL SWD") << "all absences together are too long";
    EXPECT_EQ(WorldAfterMenu(last), "");
}

TEST_F(Trial, ReenteringDoesNotRefillTheGiftBoxes) {
    Join(ben);
    Join(ann), Load(ann);
    server.server->FindAccount(ann.playerId)->record.giftBoxesAccessed = {7};
    ann.Ask(Message("LW"), "LW");
    Load(ann);
    EXPECT_EQ(server.server->FindAccount(ann.playerId)->record.giftBoxesAccessed, std::vector{7});
}

TEST_F(Trial, ReturningPlayersAreToldWhatHasHappened) {
    for (TestClient* each : {&ann, &ben, &cid}) Join(*each), Load(*each);
    After(16), After(6);
    Course& course = server.server->FindSession(ann.playerId)->room->Of<Course>();
    for (TestClient* each : {&ann, &ben})
        course.TellOnly(*server.server->FindSession(each->playerId), Message("gift").Add("U", each->playerId));
    TestClient again(server, ann);
    course.Lose(*server.server->FindSession(cid.playerId));
    ASSERT_EQ(WorldAfterMenu(again), "TUTORIAL");
    EXPECT_THAT(server.Changes([&] { Load(again); }, {.words = true}),
                testing::HasSubstr("Again=true) SWD(SWDt=99 SWDe=3 TID=cid Again=true) gift(U=ann Again=true)"));
}

TEST_F(Trial, ARunWaitsForItsOnlyPlayerForAWhile) {
    Join(ann), Load(ann);
    After(16), After(6);
    TestClient again(server, ann);
    server.Pass(70);
    server.Step(1);
    EXPECT_EQ(server.server->runs.size(), 1u);
    server.Pass(10);
    server.Step(1);
    EXPECT_TRUE(server.server->runs.empty());
    EXPECT_EQ(WorldAfterMenu(again), "");
}

// The run's clock stops while nobody is there.
TEST_F(Trial, NobodyJoinsAnAbsentPlayersRunAfterTheWaitingTime) {
    Room& first = Join(ann);
    Load(ann);
    TestClient again(server, ann);
    After(16);
    EXPECT_NE(&Join(ben), &first);
}
