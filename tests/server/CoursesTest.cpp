// Race courses that players build: the server measures the times, and disqualifies cheaters.
#include "localserver/Limits.h"
#include "localserver/answers/Bans.h"
#include "model/config/AvatarTypes.h"
#include "model/config/rules/WorldBlocks.h"
#include "model/items/Portals.h"
#include "model/transport/BrindleTime.h"
#include "model/world/PositionConversions.h"
#include "tests/server/TestClient.h"
#include "tests/support/Lowered.h"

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
    // As if the player had started this many seconds ago, with start and finish reported together.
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
    EXPECT_FALSE(anna.Ask(Message("PCSP").Add(finish), "PCSP")["S"].boolValue());  // there is no starting line
    anna.Ask({Message("PCFL").Add(finish)});
    EXPECT_EQ(Times(), Board());
    Run(anna, 5);
    Run(ben, 3);
    Run(ben, 8);
    EXPECT_EQ(Times(), (Board{{ben.playerId, 3}, {anna.playerId, 5}}));
    Run(anna, -60);  // a start in the future
    EXPECT_EQ(Times(), (Board{{anna.playerId, 0}, {ben.playerId, 3}}));

    ben.Ask({Message("RemoveScoreBoardScore").Add(board).Add("TID", anna.playerId)});
    server.Restart();
    TestClient cid{server, "cid", "MEADOW"};
    EXPECT_EQ(Times().size(), 1u);
}

TEST_F(Courses, TeleportingAndDiggingDisqualify) {
    const Vector2i above = start + Vector2i(1, 2);
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(BlockType::None, above);
    const std::function<void()> ways[] = {
        [&] {
            Warp(*server.server->FindSession(anna.playerId), start + Vector2i{20, 0}, ben.playerId);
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

// Her connection is interrupted while she is running. What was already on its way arrives first, then everything else
// at once.
TEST_F(Courses, GoOnAfterALostConnection) {
    constexpr int length = 16;
    const Vector2i portal = start + Vector2i{0, 1}, exit = portal + Vector2i{length + 1, 0},
                   checkPoint = portal + Vector2i{length, 0}, far = start + Vector2i{length, 0};
    World& world = server.server->FindRoom("MEADOW")->world;
    std::vector<Vector2i> way;
    for (int x = 1; x <= length; x++) way.push_back(start + Vector2i{x, 0});
    for (const Vector2i p : way) world.SetBlock(BlockType::None, p);
    for (const auto& [p, type] :
         {std::pair(portal, BlockType::VortexPortal), std::pair(exit, BlockType::VortexPortal),
          std::pair(checkPoint, BlockType::CheckPoint), std::pair(far, BlockType::FinishLine)}) {
        world.SetBlock(BlockType::None, p);
        world.SetBlock(type, p);
    }
    As<IPortal>(world.GetWorldItemData(portal))->targetEntryPointID = "EXIT";
    As<IPortal>(world.GetWorldItemData(exit))->entryPointID = "EXIT";
    const auto place = [&](int tiles) {
        return Message("mP")
            .Add("x", double(tileSize * float(start.x + tiles)))
            .Add("y", double(tileSize * (float(start.y) - 0.5f)))
            .Add("a", 1)
            .Add("d", 1);
    };
    const Message run = Message("mp").Add("pM", way), there = place(length), passing = Message("CPu").Add(checkPoint),
                  death = Message("FKPBl").Add("DBl", BlockType::Lava), through = Message("PAoP").Add(portal);
    const struct {
        const char* name;
        std::vector<Message> told;
        std::size_t times;
        bool hasJustBegun = false;
    } cases[] = {
        {"she ran", {run, there}, 1},
        {"she ran as soon as she had begun", {run, there}, 1, true},
        {"through a portal", {run, there, through}, 0},
        {"she fell, and had come past a checkpoint", {run, there, death, passing}, 1},  // deaths are sent first
        {"she fell back to one from before the start", {death}, 0}};
    for (const auto& [name, told, times, hasJustBegun] : cases) {
        server.server->FindSession(anna.playerId)->position = {tileSize * float(start.x), tileSize * float(start.y)};
        std::vector<Message> first{place(1)};
        const Message begin = Message("PCSP").Add(start);
        hasJustBegun ? first.push_back(begin) : void(anna.Ask({begin}));
        std::this_thread::sleep_for(std::chrono::milliseconds(250));
        anna.Ask(first);
        anna.Ask(told);
        anna.Ask({there, Message("PCFL").Add(far)});
        EXPECT_EQ(std::exchange(world.worldRaceScores, {}).size(), times) << name;
    }
}

TEST_F(Courses, GoOnFromACheckpointAfterAFall) {
    const Vector2i checkPoint = start + Vector2i(0, 2);
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(BlockType::CheckPoint, checkPoint);
    for (int i = 0; i < 2; i++) {
        anna.Ask({Message("PCSP").Add(start), Message("CPu").Add(checkPoint)});
        for (const int tiles : {4, 16}) Leap(tiles);
        anna.Ask({Message("FKPBl").Add("DBl", BlockType::Lava)});
        Leap(-20);
        anna.Ask({Message("PCFL").Add(finish)});
        EXPECT_EQ(std::exchange(world.worldRaceScores, {}).size(), 1u);
    }
}

TEST_F(Courses, GoOnAfterTheDeviceSleptInMidAir) {
    Session& session = *server.server->FindSession(anna.playerId);
    const auto rise = [&](int tiles) {
        session.position.y += float(tiles) * tileSize;
        server.Pass("MEADOW", 0.1);
    };
    anna.Ask({Message("PCSP").Add(start)});
    const float ground = session.position.y;
    for (int i = 0; i < 2; i++) rise(9);
    session.animation = int(AnimationNames::Fall);
    const float air = session.position.y;
    {
        const Lowered silence(Limits::longestSilenceOfRunner, 0.0);
        for (int i = 0; i < 20; i++) server.Pass("MEADOW", 0.1);
        EXPECT_NEAR(session.position.y, ground, 0.01) << "others see her on the ground";
    }
    session.position.y = air;  // her client reports this when it wakes up
    for (const int tiles : {0, -9, -9}) rise(tiles);
    anna.Ask({Message("PCFL").Add(finish)});
    EXPECT_EQ(Times().size(), 1u);
}

TEST_F(Courses, ABoardHasFiftyEntries) {
    auto& scores = server.server->FindRoom("MEADOW")->world.worldRaceScores;
    for (int i = 0; i < 50; i++) scores.emplace_back().userId = std::to_string(i);
    for (ScorePair& score : scores) score.raceTimeInMilliseconds = 60'000;
    Run(anna, 5);
    EXPECT_EQ(scores.size(), 50u);
    EXPECT_EQ(scores.front().userId, anna.playerId);
    Run(ben, 90);
    EXPECT_EQ(scores.size(), 50u) << "too slow for the board";
}

TEST_F(Courses, OnlyBuildersCanResetTheBoard) {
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

// In a world with a death counter each visitor has a number of lives, and then starts over.
TEST_F(Courses, LivesAreCountedAndStartOver) {
    World& world = server.server->FindRoom("MEADOW")->world;
    const Vector2i counter = start + Vector2i(0, 1), checkPoint = start + Vector2i(0, 2);
    world.SetBlock(BlockType::DeathCounter, counter);
    world.SetBlock(BlockType::CheckPoint, checkPoint);
    anna.Ask({Message("UDc").Add(counter).Add("WDc", 2)});
    EXPECT_EQ(ben.Await("UDc")["WDc"].int32Value(), 2);
    ben.Ask({Message("CPu").Add(checkPoint)});
    const auto die = [&] {
        const Message killed = Message("FKPBl").Add("DBl", BlockType::Lava).Add("Mp1X", start.x).Add("Mp1Y", start.y);
        ben.Ask({killed, killed});  // nobody can die twice at once
        const BSONObject death = ben.Await("UD");
        return std::tuple(death["y"].int32Value() - start.y, server.server->OpenAccount("ben")->record.deathCounter);
    };
    EXPECT_EQ(die(), std::tuple(2, 1));
    const auto loseLast = [&] { EXPECT_EQ(die(), std::tuple(0, 0)) << "back to the entrance, with all lives"; };
    EXPECT_THAT(server.Changes(loseLast, {.words = true}), testing::HasSubstr("anna hears RDc(U=ben) UD"));
    EXPECT_EQ(die(), std::tuple(0, 1));
    ben.Ask({Message("CPu").Add(checkPoint)});
    world.SetBlock(BlockType::None, checkPoint);
    world.playerMaxDeathsCount = 9;
    EXPECT_EQ(die(), std::tuple(0, 2)) << "the checkpoint is gone";
    ben.Ask({Message("RsP").Add("Recall", true)});
    EXPECT_EQ(server.server->OpenAccount("ben")->record.deathCounter, 1) << "starting over counts as the first death";
    Run(ben, 5);
    EXPECT_EQ(world.worldRaceScores.at(0).deaths, 0) << "deaths before the race don't count";
    world.worldRaceScores.clear();
    ben.Ask({Message("PCSP").Add(start)});
    server.server->OpenAccount("ben")->record.deathCounter++;
    ben.Ask({Message("PCFL").Add(finish)});
    EXPECT_EQ(world.worldRaceScores.at(0).deaths, 1);
    ben.Enter("HILL");
    ben.Enter("MEADOW");
    ben.Ask({Message("RtP")});
    EXPECT_EQ(server.server->OpenAccount("ben")->record.deathCounter, 0) << "the next visit starts at zero";
}

TEST_F(Courses, EverybodyIsToldNewTimes) {
    const auto run = [&] { return server.Changes([&] { Run(anna, 5); }, {.told = true}); };
    EXPECT_THAT(run(), testing::EndsWith("; anna hears PCFL SBu; ben hears SBu"));
    server.server->FindRoom("MEADOW")->world.worldRaceScores.at(0).raceTimeInMilliseconds = 1;
    EXPECT_EQ(run(), "anna hears PCFL") << "it was slower";
    EXPECT_EQ(anna.Changes(Message("RemoveScoreBoardScore").Add(board).Add("TID", anna.playerId), {.told = true}),
              "MEADOW: WorldRaceScoresKey.Count 1 > 0, WorldRaceScoresKey.R0 gone; anna hears SBu; ben hears SBu");
    anna.Ask({Message("PCFL").Add(finish)});
    EXPECT_EQ(Times(), Board()) << "there is only one time for each start";
}
