// Courses that players build: the server's times, and who loses his.
#include "model/config/rules/WorldBlocks.h"
#include "model/transport/BrindleTime.h"
#include "model/world/PositionConversions.h"
#include "tests/server/TestClient.h"

namespace {
class Courses : public testing::Test {
protected:
    Courses() {
        for (TestClient* each : {&anna, &ben}) {
            each->LogIn();
            each->Enter("MEADOW");
            each->Ask({Message("RtP")});
        }
        World& world = server.server->FindRoom("MEADOW")->world;
        start = world.playerStartPosition;
        finish = start + Vector2i{1, 0};
        world.SetBlock(BlockType::StartPoint, start);
        world.SetBlock(BlockType::FinishLine, finish);
        board = start + Vector2i{-1, 0};
        world.SetBlock(BlockType::ScoreBoard, board);
    }
    // He set out so many seconds ago, and the word of it comes with that of his arrival.
    void Run(TestClient& client, double seconds) {
        client.Ask({Message("PCSP").Add(start).Add("T", BrindleTime::Get().AddSeconds(-seconds).ticks),
                    Message("PCFL").Add(finish)});
    }
    std::vector<std::pair<std::string, int>> Times() {  // in whole seconds
        std::vector<std::pair<std::string, int>> all;
        for (const ScorePair& score : server.server->FindRoom("MEADOW")->world.worldRaceScores)
            all.emplace_back(score.userId, int(score.raceTimeInMilliseconds / 1000));
        return all;
    }
    using Board = std::vector<std::pair<std::string, int>>;

    TestServer server;
    TestClient anna{server, "anna"}, ben{server, "ben"};
    Vector2i start, finish, board;
};
}  // namespace

TEST_F(Courses, KeepEachPlayersBestTime) {
    EXPECT_FALSE(anna.Ask(Message("PCSP").Add(finish), "PCSP")["S"].boolValue());  // no start is there
    anna.Ask({Message("PCFL").Add(finish)});
    EXPECT_EQ(Times(), Board());
    Run(anna, 5);
    Run(ben, 3);
    Run(ben, 8);
    EXPECT_EQ(Times(), (Board{{ben.playerId, 3}, {anna.playerId, 5}}));
    Run(anna, -60);  // a start that is still to come
    EXPECT_EQ(Times(), (Board{{anna.playerId, 0}, {ben.playerId, 3}}));

    ben.Ask({Message("RemoveScoreBoardScore").Add(board).Add("TID", anna.playerId)});
    server.Restart();
    TestClient cid{server, "cid"};
    cid.LogIn();
    cid.Enter("MEADOW");
    EXPECT_EQ(Times().size(), 1u);
}

TEST_F(Courses, DisqualifyWhoIsSuddenlyElsewhere) {
    anna.Ask({Message("PCSP").Add(start)});
    server.server->FindSession(anna.playerId)->position.x += 20 * tileSize;
    anna.Await("PlayerWasDisqualifiedFromRace");
    server.server->FindSession(anna.playerId)->position.x -= 20 * tileSize;
    anna.Ask({Message("PCFL").Add(finish)});
    EXPECT_EQ(Times(), Board());
}
