// The gems of levels and the stars of worlds, also after the server has begun anew.
#include "model/config/rules/PlayerRules.h"
#include "tests/server/TestClient.h"

TEST(Rewards, EachLevelIsPaidOnce) {
    TestServer server;
    const auto recordOf = [&]() -> PlayerData& { return server.server->OpenAccount("ann")->record; };
    recordOf().xpAmount = ConfigData::GetTotalXPAmountToLevel(4);
    recordOf().xpLevel = 4;
    int gems = recordOf().gems;
    for (int level = 2; level <= 4; level++) gems += ConfigData::GetXPLevelGemReward(level);
    TestClient ann{server, "ann"};
    ann.LogIn();
    for (int i = 0; i < 5; i++) ann.Ask({Message("XPCl")});
    EXPECT_EQ(recordOf().gems, gems);
    server.Restart();
    EXPECT_EQ(recordOf().gems, gems);
    EXPECT_EQ(recordOf().lastLevelClaim, 4) << "nothing is offered again";
}

TEST(Rewards, AWorldKeepsItsRatings) {
    TestServer server;
    TestClient ben{server, "ben"};
    ben.LogIn();
    ben.Enter("MEADOW");
    PlayerData& record = server.server->OpenAccount("ben")->record;
    const auto ratings = [&]() -> std::vector<RatingPair>& {
        return server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest).world.worldRatings;
    };
    const auto rate = [&](int stars) { return ben.Ask(Message("GRtW").Add("WRt", stars), "GRtW").ContainsKey("S"); };
    EXPECT_FALSE(rate(4)) << "without a board";
    World& world = server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest).world;
    world.SetBlock(BlockType::RatingBoard, world.playerStartPosition + Vector2i{2, 3});
    ben.Await("RatingBoardCountChanged");
    EXPECT_FALSE(rate(4)) << "too early";
    record.xpLevel = 20;
    EXPECT_TRUE(rate(4));
    EXPECT_TRUE(rate(2));
    server.Restart();
    ASSERT_EQ(ratings().size(), 1);
    EXPECT_EQ(ratings()[0].rating, 2);
}
