#include <gmock/gmock.h>

#include "model/items/Containers.h"
#include "model/player/SilentPlayerPresenter.h"
#include "model/transport/SessionState.h"
#include "model/world/SpecialWorldData.h"
#include "model/world/World.h"

TEST(SpecialWorldData, IncompleteListsAreIgnored) {
    NetherWorldClientSpecialData nether;
    nether.InitializeEventData({1, 2, 3, 4, 5, 6, 7, 8, 9});
    nether.InitializeEventData({9, 9, 9, 9, 9, 9, 9, 9});
    EXPECT_EQ(nether.gemsCollected, 1);
    EXPECT_EQ(nether.exitXPBonus, 9);
    HalloweenTowerClientSpecialData tower;
    tower.InitializeEventData({100, 5, 10});
    EXPECT_EQ(tower.towerMaxY, 0);
}

// Server and client use the same order.
TEST(SpecialWorldData, IsWrittenInTheOrderItIsRead) {
    const auto expectBack = [](WorldClientSpecialData&& run, const std::vector<std::int32_t>& figures) {
        run.InitializeEventData(figures);
        EXPECT_EQ(run.GetEventData(), figures);
    };
    expectBack(HalloweenTowerClientSpecialData(), {1, 2, 3, 4, 5, 6});
    expectBack(NetherWorldClientSpecialData(), {1, 2, 3, 4, 5, 6, 7, 8, 9});
    expectBack(DeepNetherClientSpecialData(), {1, 2, 3, 4, 5});
    expectBack(GeneratedMineClientSpecialData(), {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12});
    expectBack(SecretBaseLaboratoryClientSpecialData(), {1, 2, 3, 4, 5, 6});
    expectBack(JetRaceClientSpecialData(), {1, 2, 3, 4, 5, 6});
}

TEST(SpecialWorldData, TheLastGiftBoxAtTheTopShowsTheResults) {
    struct Screen : SilentPlayerPresenter {
        int shown = 0;
        void ShowResultsUI(bool, const std::string&) override { shown++; }
    } screen;
    PlayerPresenter::SetCurrent(&screen);
    World world;
    world.InitWorld("TOWER", WorldLayoutType::HalloweenTower, "TOWER", BasicWorldBiome::Forest);
    SessionState::world = &world;
    for (const int x : {2, 4}) world.SetBlock(BlockType::GiftBox, {x, 150});

    HalloweenTowerClientSpecialData tower;
    tower.InitializeEventData({140, 5, 20, 10});
    const CollectableData gift;
    for (const Vector2i p : {Vector2i(3, 19), Vector2i(3, 25), Vector2i(2, 150)}) tower.EventGiftBoxAccessed(p, gift);
    EXPECT_EQ(tower.accessedBoxes.size(), 2u);
    EXPECT_EQ(screen.shown, 0);
    tower.EventGiftBoxAccessed({4, 150}, gift);
    EXPECT_EQ(screen.shown, 1);
    PlayerPresenter::SetCurrent(nullptr);
}

TEST(SpecialWorldData, RacersRankByFinishThenByDistance) {
    JetRaceClientSpecialData race;
    race.InitializeEventData({0, 0, 100, 1, 2, 3});
    race.SetValidPlayers({"first", "second", "racing", "far", "rich", "poor"});
    race.EventPlayerComplete("second", 900);
    race.EventPlayerComplete("first", 800);
    race.EventPlayerDied("poor", 700, {75, 1});
    race.EventPlayerDied("far", 300, {85, 1});
    race.EventPlayerDied("rich", 750, {75, 1});
    race.AddPlayerCoins("rich", BlockType(1), 5);
    std::ranges::sort(race.playerStats, [](const auto& a, const auto& b) {
        return JetRaceClientSpecialData::PlayerStats::Compare(&a, &b) < 0;
    });
    std::vector<std::string> ids;
    for (const auto& stats : race.playerStats) ids.push_back(stats.playerId);
    EXPECT_THAT(ids, testing::ElementsAre("first", "second", "racing", "far", "rich", "poor"));
    EXPECT_EQ(race.playerStats[3].completionPercentage, 60);
    race.playerStats[0].timeInTicks = 834'560'000;
    EXPECT_EQ(race.playerStats[0].GetTimeString(), "01:23:45");
}
