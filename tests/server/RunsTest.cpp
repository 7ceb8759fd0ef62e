#include "localserver/Runs.h"
#include "tests/server/TestClient.h"

namespace {
Room* FindOne(Session& session, const WorldItem&) {
    Room* waiting =
        FindRun(session.server, WorldType::DailyQuest, [](const Room& run) { return run.players.size() < 2; });
    return waiting ? waiting : &MakeRun(session.server, WorldType::DailyQuest, [](World&) {});
}
const RunKind ENTRY{WorldType::DailyQuest, FindOne};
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
