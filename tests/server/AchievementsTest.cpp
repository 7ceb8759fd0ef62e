// Which actions count for each achievement, and the rewards of its levels.
#include "localserver/answers/Deeds.h"
#include "model/data/Recipes.h"
#include "model/player/AchievementState.h"
#include "model/transport/BrindleTime.h"
#include "tests/server/TestClient.h"

using enum BlockType;

namespace {
struct Achievements : testing::Test {
    PlayerData& Me() { return server.server->OpenAccount("ann")->record; }
    std::string Does(const Message& request) { return ann.Changes(request, {.counters = true, .told = true}); }

    TestServer server;
    TestClient ann{server, "ann", "MEADOW"};
};
}  // namespace

TEST_F(Achievements, EachDeedCountsForItsAchievement) {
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

TEST_F(Achievements, SomeDeedsCountByTheirTarget) {
    using enum ExtraArgsType;
    const auto deed = [&](const QuestDeed& each) {
        return server.Changes([&] { CountDeed(*server.server->FindSession(ann.playerId), each); }, {.counters = true});
    };
    const auto amount = [](Achievement achievement, int before, int now) {
        return fmt::format("achievementCurrentValues[{}] {} > {}", int(achievement), before, now);
    };
    const std::string completed = ", achievementsCompletedStates differs";
    EXPECT_EQ(deed({LevelUp, 5, InventoryKey(PetDog)}), "ann: " + amount(Achievement::GoodBoy, 0, 5) + completed);
    EXPECT_EQ(deed({LevelUp, 6, InventoryKey(FamiliarBunny1A)}), "");
    EXPECT_EQ(deed({Place, 1, InventoryKey(SoilBlock)}), "ann: Tutorial2trackQuestStepProgress 0 > 1");
    EXPECT_EQ(deed({AIEnemyKill, 1, {}, "Bat"}), "ann: " + amount(Achievement::Slayer, 0, 1));
    EXPECT_EQ(deed({AIEnemyKill, 1, {}, "NetherBossWraith"}),
              "ann: " + amount(Achievement::Slayer, 1, 2) + ", " + amount(Achievement::WraithBoss, 0, 1) + completed);
}

TEST_F(Achievements, ClothesAndInventorySlotsAreCounted) {
    server.server->OpenAccount("ann")->Add(InventoryKey(HatCapBlue), 5);
    EXPECT_EQ(Does(Message("A").Add(NetStrings::AchievementEvaluateState, Achievement::Fashionista)),
              "ann: achievementCurrentValues[6] 0 > 6; ann hears A");
    Me().inventorySlots = 150;
    EXPECT_EQ(Does(Message("A").Add(NetStrings::AchievementEvaluateState, Achievement::Hoarder)),
              "ann: achievementCurrentValues[2] 0 > 150, achievementsCompletedStates differs; ann hears A");
}

TEST_F(Achievements, ARewardWaitsUntilThereIsRoomForIt) {
    Me().accountAge = BrindleTime::Get().AddDays(-1000);
    EXPECT_EQ(Does(Message("A").Add(NetStrings::AchievementEvaluateState, Achievement::Veteran)),
              "ann: achievementCurrentValues[24] 0 > 1000, achievementsCompletedStates differs; ann hears A");
    const auto claim = [&](int level) {
        return ann.Changes(Message("A").Add(NetStrings::AchievementRewardClaimed,
                                            std::vector<std::int32_t>{int(Achievement::Veteran), level}),
                           {.words = true});
    };
    const auto slots = std::exchange(Me().inventorySlots, std::int16_t(Me().inventory.Count()));
    EXPECT_EQ(claim(1), "ann hears A(AchievementFailure=1 AT=24 lvl=1)") << "no slot is free";
    Me().inventorySlots = slots;
    EXPECT_EQ(claim(2), "ann hears A(AchievementFailure=2 AT=24 lvl=2)") << "the first level has to be claimed first";
    EXPECT_EQ(claim(1),
              "ann: XP 0 > 7000, WingsAnniversary 0 > 1, achievementRewardsClaimed differs; ann hears "
              "A(AchievementRewardClaimed=[24 1]) UdQ(QuestIDKey=9 qPS=1000 Tstate=true) A(APu=[0 1])")
        << "a quest counts the experience, too";
    EXPECT_EQ(claim(2),
              "ann: XP 7000 > 17000, CapeThousandDays 0 > 1, achievementRewardsClaimed differs; ann hears "
              "A(AchievementRewardClaimed=[24 2]) A(APu=[0 2])")
        << "both levels were reached at once";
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
              "ann: XP 0 > 1000, achievementCurrentValues[0] 0 > 1, achievementRewardsClaimed differs, "
              "Tutorial10trackQuestStepProgress 0 > 1000; ann hears A UdQ A");
    EXPECT_EQ(Does(claim), "ann hears A");
}

TEST_F(Achievements, ANewcomerWhoUpgradesTheirPickaxeCanClaimThePrize) {
    const InventoryKey first(WeaponPickaxeBasic);
    const Recipe& upgrade = *MiningPickaxeUpgrades::GetMiningPickaxeUpgrade(first.blockType);
    Me().gems = upgrade.gemsAmount;
    for (const RequiredItem& item : upgrade.UsedUp())
        if (item.itemType != first) server.server->OpenAccount("ann")->Add(item.itemType, item.requiredAmount);
    EXPECT_TRUE(ann.Ask(Message("CraftMiningPickaxeUpgrade").Add(first), "CraftMiningPickaxeUpgrade")["S"].boolValue());
    EXPECT_THAT(Does(Message("A").Add(NetStrings::AchievementRewardClaimed,
                                      std::vector<std::int32_t>{int(Achievement::PickaxeUpgrade), 1})),
                testing::HasSubstr("WeaponPickAxe 0 > 1"));
}

TEST_F(Achievements, ClientsReportOnlyWhatTheServerCannotSee) {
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
