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
    void Leap(int tiles) {
        server.server->FindSession(anna.playerId)->position.x += float(tiles) * tileSize;
        server.Pass("MEADOW", 0.1);
    }
    using Board = std::vector<std::pair<std::string, int>>;

    TestServer server;
    TestClient anna{server, "anna", "MEADOW"}, ben{server, "ben", "MEADOW"};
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
    TestClient cid{server, "cid", "MEADOW"};
    EXPECT_EQ(Times().size(), 1u);
}

TEST_F(Courses, DisqualifyWhoTakesAnotherWay) {
    const Vector2i above = start + Vector2i(1, 2);
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(BlockType::None, above);
    const std::function<void()> ways[] = {
        [&] {
            Leap(20);
            anna.Await("PlayerWasDisqualifiedFromRace");
            Leap(-20);
        },
        [&] { anna.Ask({Message("SB").Add(above).Add("BlockType", BlockType::SoilBlock)}); },
        [&] {
            while (world.GetBlockType(above) != BlockType::None) anna.Ask({Message("HB").Add(above)});
        }};
    for (const auto& way : ways) {
        anna.Ask({Message("PCSP").Add(start)});
        way();
        anna.Ask({Message("PCFL").Add(finish)});
        EXPECT_EQ(Times(), Board());
    }
}

TEST_F(Courses, GoOnAtACheckpointAfterAFall) {
    const Vector2i checkPoint = start + Vector2i(0, 2);
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(BlockType::CheckPoint, checkPoint);
    for (int i = 0; i < 2; i++) {
        anna.Ask({Message("PCSP").Add(start), Message("CPu").Add(checkPoint)});
        for (const int tiles : {4, 9, 9, -18, -4}) Leap(tiles);  // over a slow line he is seen only now and then
        anna.Ask({Message("PCFL").Add(finish)});
        EXPECT_EQ(std::exchange(world.worldRaceScores, {}).size(), 1u);
    }
}

TEST_F(Courses, ABoardHasFiftyPlaces) {
    auto& scores = server.server->FindRoom("MEADOW")->world.worldRaceScores;
    for (int i = 0; i < 50; i++) scores.emplace_back().userId = std::to_string(i);
    for (ScorePair& score : scores) score.raceTimeInMilliseconds = 60'000;
    Run(anna, 5);
    EXPECT_EQ(scores.size(), 50u);
    EXPECT_EQ(scores.front().userId, anna.playerId);
    Run(ben, 90);
    EXPECT_EQ(scores.size(), 50u) << "too slow for it";
}

TEST_F(Courses, OnlyWhoMayBuildEmptiesTheBoard) {
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(BlockType::LockWorld, start + Vector2i(1, 4), LayerType::Block, {anna.playerId, "ANNA"});
    for (TestClient* client : {&anna, &ben}) Run(*client, 5);
    ben.Ask(
        {Message("ResetScoreBoard").Add(board), Message("RemoveScoreBoardScore").Add(board).Add("TID", anna.playerId)});
    EXPECT_EQ(Times().size(), 2u);
    anna.Ask({Message("ResetScoreBoard").Add(board)});
    EXPECT_EQ(Times().size(), 0u);
    EXPECT_EQ(ben.Await("SBu")["SBd"]["Count"].int32Value(), 0);
}

// A world with a counter gives each visitor so many lives, and then he begins anew.
TEST_F(Courses, LivesAreCountedAndBeginAnew) {
    World& world = server.server->FindRoom("MEADOW")->world;
    const Vector2i counter = start + Vector2i(0, 1), checkPoint = start + Vector2i(0, 2);
    world.SetBlock(BlockType::DeathCounter, counter);
    world.SetBlock(BlockType::CheckPoint, checkPoint);
    anna.Ask({Message("UDc").Add(counter).Add("WDc", 2)});
    EXPECT_EQ(ben.Await("UDc")["WDc"].int32Value(), 2);
    ben.Ask({Message("CPu").Add(checkPoint)});
    const auto die = [&] {
        const BSONObject death =
            ben.Ask(Message("FKPBl").Add("DBl", BlockType::Lava).Add("Mp1X", start.x).Add("Mp1Y", start.y), "UD");
        return std::tuple(death["y"].int32Value() - start.y, server.server->OpenAccount("ben")->record.deathCounter);
    };
    EXPECT_EQ(die(), std::tuple(2, 1));
    EXPECT_EQ(die(), std::tuple(0, 0)) << "the last life: from the entrance, and as if new";
    EXPECT_EQ(anna.Await("RDc")["U"].stringValue(), ben.playerId);
    EXPECT_EQ(die(), std::tuple(0, 1));
    ben.Ask({Message("CPu").Add(checkPoint)});
    world.SetBlock(BlockType::None, checkPoint);
    world.playerMaxDeathsCount = 9;
    EXPECT_EQ(die(), std::tuple(0, 2)) << "it was taken away";
    Run(ben, 5);
    EXPECT_EQ(world.worldRaceScores.at(0).deaths, 0) << "those before the race don't count";
    world.worldRaceScores.clear();
    ben.Ask({Message("PCSP").Add(start)});
    server.server->OpenAccount("ben")->record.deathCounter++;
    ben.Ask({Message("PCFL").Add(finish)});
    EXPECT_EQ(world.worldRaceScores.at(0).deaths, 1);
    ben.Enter("HILL");
    ben.Enter("MEADOW");
    ben.Ask({Message("RtP")});
    EXPECT_EQ(server.server->OpenAccount("ben")->record.deathCounter, 0) << "another visit";
}

TEST_F(Courses, EverybodyHearsOfNewTimes) {
    const auto run = [&] { return server.Changes([&] { Run(anna, 5); }, {.told = true}); };
    EXPECT_THAT(run(), testing::EndsWith("; anna hears PCFL SBu; ben hears SBu"));
    server.server->FindRoom("MEADOW")->world.worldRaceScores.at(0).raceTimeInMilliseconds = 1;
    EXPECT_EQ(run(), "anna hears PCFL") << "slower";
    EXPECT_EQ(anna.Changes(Message("RemoveScoreBoardScore").Add(board).Add("TID", anna.playerId), {.told = true}),
              "MEADOW: WorldRaceScoresKey.Count 1 > 0, WorldRaceScoresKey.R0 gone; anna hears SBu; ben hears SBu");
    anna.Ask({Message("PCFL").Add(finish)});
    EXPECT_EQ(Times(), Board()) << "one start, one time";
}
