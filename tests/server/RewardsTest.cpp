// Rewards for levels and ratings of worlds, even after a restart.
#include "model/config/rules/PlayerRules.h"
#include "tests/server/TestClient.h"

TEST(Rewards, EachLevelIsRewardedOnce) {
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
    EXPECT_EQ(recordOf().lastLevelClaim, 4) << "nothing more is offered";
}

TEST(Rewards, AWorldKeepsItsRatings) {
    TestServer server;
    TestClient ben{server, "ben", "MEADOW"};
    PlayerData& record = server.server->OpenAccount("ben")->record;
    const auto ratings = [&]() -> std::vector<RatingPair>& {
        return server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest).world.worldRatings;
    };
    const auto rate = [&](int stars) { return ben.Ask(Message("GRtW").Add("WRt", stars), "GRtW").ContainsKey("S"); };
    EXPECT_FALSE(rate(4)) << "there is no rating board";
    const auto world = [&]() -> World& { return server.server->OpenRoom("MEADOW", BasicWorldBiome::Forest).world; };
    world().SetBlock(BlockType::RatingBoard, world().playerStartPosition + Vector2i{2, 3});
    ben.Await("RatingBoardCountChanged");
    EXPECT_FALSE(rate(4)) << "too early";
    record.xpLevel = 20;
    for (const int stars : {0, 6}) EXPECT_FALSE(rate(stars));
    EXPECT_TRUE(rate(4));
    for (const int stars : {5, 1, 2}) EXPECT_TRUE(rate(stars));
    EXPECT_EQ(record.achievementState.GetAchievementAmount(Achievement::Critic), 1) << "only one counts each day";
    for (int i = 0; i < 20; i++) rate(2);
    EXPECT_FALSE(rate(2)) << "every rating is announced";
    server.Restart();
    ASSERT_EQ(ratings().size(), 1);
    EXPECT_EQ(ratings()[0].rating, 2);

    TestClient again{server, "ben"};
    again.LogIn(), again.Enter("MEADOW");
    world().SetBlock(BlockType::None, world().playerStartPosition + Vector2i{2, 3});
    again.Await("RatingBoardCountChanged");
    EXPECT_THAT(ratings(), testing::IsEmpty()) << "ratings disappear with the last board";
}

TEST(Rewards, HologramsListOwnFavouriteAndPopularWorlds) {
    TestServer server;
    TestClient ann{server, "ann", "MEADOW"}, ben{server, "ben", "MEADOW"};
    ann.Ask({});
    PlayerData& record = server.server->OpenAccount("ann")->record;
    record.xpLevel = 20;
    record.favoriteWorldList = {};
    const auto listed = [&](TestClient& client, const char* id, int page = 0) {
        const BSONObject answer = client.Ask(Message(id).Add("Idx", page), id);
        std::string text = fmt::format("{} pages:", answer["Idx"].int32Value());
        for (int i = 0; i < answer["Count"].int32Value(); i++) {
            const BSONObject world(answer["W" + std::to_string(i)]);
            text += fmt::format(" {} of {}, {} by {}, tag {}", world["WorldName"].stringValue(),
                                world["WorldOwnerID"].stringValue() == ann.playerId ? "ann" : "nobody",
                                world["RatingAverage"].doubleValue(), world["RatingCount"].int32Value(),
                                world["WorldTag"].int32Value());
        }
        return text;
    };
    for (const char* id : {"GWLW", "GFHW", "GWoHW"}) EXPECT_EQ(listed(ann, id), "0 pages:") << id;
    const Vector2i start = server.server->FindRoom("MEADOW")->world.playerStartPosition;
    const Message tag = Message("SetWorldTag").Add("TagToSet", int(WorldTag::Fishing));
    EXPECT_EQ(ann.Changes(tag), "") << "the world isn't hers";
    World& world = server.server->FindRoom("MEADOW")->world;
    world.SetBlock(BlockType::LockWorld, start + Vector2i{1, 1}, LayerType::Block, {ann.playerId, "ANN"});
    world.SetBlock(BlockType::RatingBoard, start + Vector2i{2, 1});
    ann.Await("RatingBoardCountChanged");
    EXPECT_EQ(ben.Changes(tag), "");
    EXPECT_THAT(ann.Changes(tag), testing::StartsWith("MEADOW: WorldTagKey 0 > 1"));
    EXPECT_EQ(ben.Await("SetWorldTag")["TagToSet"].int32Value(), int(WorldTag::Fishing));
    ann.Ask(Message("GRtW").Add("WRt", 4), "GRtW");
    record.favoriteWorldList = {"MEADOW"};
    for (const char* id : {"GWLW", "GFHW", "GWoHW"})
        EXPECT_EQ(listed(ann, id), "1 pages: MEADOW of ann, 4 by 1, tag 13") << id;
    EXPECT_EQ(listed(ben, "GWLW"), "0 pages:");

    record.favoriteWorldList.assign(20, "MEADOW");
    EXPECT_THAT(listed(ann, "GFHW"), testing::StartsWith("1 pages:"));
    record.favoriteWorldList.push_back("ELSEWHERE");
    EXPECT_EQ(listed(ann, "GFHW", 1), "2 pages: ELSEWHERE of nobody, 0 by 0, tag 0");
    EXPECT_EQ(listed(ann, "GFHW", 7), listed(ann, "GFHW", 1)) << "this is after the last page";
}
