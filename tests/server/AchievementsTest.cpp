// What counts for which achievement, and what its levels bring.
#include "localserver/answers/Deeds.h"
#include "model/player/AchievementState.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
struct Achievements : testing::Test {
    Achievements() {
        ann.LogIn();
        ann.Enter("MEADOW");
    }
    PlayerData& Me() { return server.server->OpenAccount("ann")->record; }
    std::string Does(const Message& request) { return ann.Changes(request, {.counters = true, .told = true}); }

    TestServer server;
    TestClient ann{server, "ann"};
};
}  // namespace

TEST_F(Achievements, EachDeedCountsForItsOwn) {
    using enum ExtraArgsType;
    const std::pair<ExtraArgsType, Achievement> cases[] = {{Break, Achievement::Smasher},
                                                           {Collect, Achievement::GemFarmer},
                                                           {Add_Friend, Achievement::WellConnected},
                                                           {Rate, Achievement::Critic},
                                                           {Explore, Achievement::Conqueror},
                                                           {Daily_Quest, Achievement::QuestsKing},
                                                           {Harvest, Achievement::Harvester},
                                                           {Recycle, Achievement::Trasher},
                                                           {Buy, Achievement::ShoppingSpree},
                                                           {AIEnemyKill, Achievement::Slayer},
                                                           {VAEBuy, Achievement::VAEBuy},
                                                           {VAESell, Achievement::VAESell},
                                                           {VAEFulfillOrder, Achievement::VAEOrders},
                                                           {FishCatchSpecies, Achievement::Fisherman}};
    for (const auto& [kind, achievement] : cases) {
        auto expected = Me().achievementState.playerAchievementAmounts;
        expected[std::size_t(achievement)] += 3;
        CountDeed(*server.server->FindSession(ann.playerId), {kind, 3});
        EXPECT_EQ(Me().achievementState.playerAchievementAmounts, expected) << int(kind);
    }
}

TEST_F(Achievements, AFirstLockIsRewardedOnce) {
    server.server->OpenAccount("ann")->Add(InventoryKey(LockWorld), 1);
    const Vector2i p = server.server->FindRoom("MEADOW")->world.playerStartPosition + Vector2i(1, 1);
    const Message claim =
        Message("A").Add(NetStrings::AchievementRewardClaimed, std::vector<std::int32_t>{int(Achievement::MyWorld), 1});
    EXPECT_EQ(Does(claim), "ann hears A") << "not yet";
    EXPECT_EQ(Does(Message("SB").Add(p).Add("BlockType", LockWorld)),
              "ann: LockWorld 2 > 1, achievementCurrentValues[3] 0 > 1, achievementsCompletedStates differs, "
              "Tutorial2trackQuestStepProgress 0 > 1, Tutorial6trackQuestStepProgress 0 > 1; MEADOW: (1,1) None > "
              "LockWorld, (1,1).playerWhoOwnsLockId - > ann, (1,1).playerWhoOwnsLockName - > PlayerD896; ann hears SB "
              "WIU UdQ A");
    EXPECT_EQ(Does(claim),
              "ann: XP 0 > 1000, achievementCurrentValues[0] 0 > 1, achievementRewardsClaimed differs; ann hears A");
    EXPECT_EQ(Does(claim), "ann hears A");
}

TEST_F(Achievements, AClientTellsOnlyWhatItAloneCanSee) {
    const auto tell = [&](Achievement achievement) {
        return Does(
            Message("A").Add(NetStrings::AchievementClientTrigger, std::vector<std::int32_t>{int(achievement), 1}));
    };
    EXPECT_EQ(tell(Achievement::Slayer), "");
    EXPECT_EQ(tell(Achievement::SteamLogin), "");
    EXPECT_EQ(tell(Achievement::Youtube),
              "ann: achievementCurrentValues[9] 0 > 1, achievementsCompletedStates differs; ann hears A");
    EXPECT_EQ(tell(Achievement::Youtube), "");
}
