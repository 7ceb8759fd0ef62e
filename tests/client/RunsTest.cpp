// Runs through special worlds, as the server reports them: the banner, the pursuer, the results and the way home.
#include "client/ui/inventory/ItemUse.h"
#include "client/ui/widgets/Banner.h"
#include "features/runs/Pursuer.h"
#include "features/runs/Runs.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/data/RoulettePrizes.h"
#include "model/player/JetRaceFee.h"
#include "model/transport/BrindleTime.h"
#include "model/world/SpecialWorldData.h"
#include "tests/client/Hear.h"
#include "tests/client/RoomStage.h"

using testing::HasSubstr;
using testing::Not;

namespace {
class RunsOnStage : public HudStage {
protected:
    void EnterRace() {
        Enter();
        if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
        me->currentWorldType = WorldType::JetRace;
        world->worldType = WorldType::JetRace;
        Runs::InstantiateJetRaceSaw();
    }
    static void Hear(int event, const std::function<void(Message&)>& add = {}) {
        Message news("SWD");
        news.Add("SWDt", 5).Add("SWDe", event);
        if (add) add(news);
        ::Hear(news);
    }
    static std::int64_t In(double seconds) { return BrindleTime::Get().AddSeconds(seconds).ticks; }
    static void Install() {
        Hear(1, [](Message& news) {
            news.Add("WCSD", std::vector<std::int32_t>{0, 0, 60, int(BlockType::JetRaceCrestSilver),
                                                       int(BlockType::JetRaceCrestGold), 1});
        });
    }
    std::string Sign() const {
        const Banner* banner = Banner::Current();
        if (!banner || !banner->IsShown()) return "";
        return BaseMenuUI::FindComponent<Label>(banner->node, "Plate/Text")->Text();
    }
};
}  // namespace

TEST_F(RunsOnStage, TheBannerCountsDownAndDisappears) {
    EnterRace();
    Install();
    Hear(7, [](Message& news) { news.Add("T", std::vector<std::int64_t>{1, In(30)}); });
    Run(0.4f);
    EXPECT_EQ(Sign(), "The run begins in 29 s");
    Hear(7, [](Message& news) { news.Add("T", std::vector<std::int64_t>{2, In(1.5), 4000, 200, 530}); });
    Run(1);
    EXPECT_EQ(Sign(), "Get ready!");
    Run(1);
    EXPECT_EQ(Sign(), "Go!");
    Run(3);
    Hear(2);  // the server's start comes late: the sign appears once, for four seconds
    EXPECT_EQ(Sign(), "Go!");
    Run(2);
    EXPECT_EQ(Sign(), "");
}

TEST_F(RunsOnStage, OnlyTheFirstEndCounts) {
    EnterRace();
    Install();
    Hear(2, [](Message& news) { news.Add("fIDs", std::vector<std::string>{"me", "ben"}); });
    const auto end = [](const char* id, int event) {
        Hear(event, [&](Message& news) { news.Add("TID", id).Add("S", true).Add("T", std::int64_t(615'000'000)); });
    };
    end("me", 4);
    end("me", 3);
    Run(1.5f);
    ASSERT_EQ(Top(), Screen::JetRaceResultsUI);
    EXPECT_FALSE(Runs::LastEnd().failure);
    const auto first = [&] {
        const Node* screen = ControllerHelper::rootUI->GetMenufromCache(Screen::JetRaceResultsUI)->node;
        return BaseMenuUI::FindComponent<Label>(const_cast<Node*>(screen), "Middle/Ranking/Window/Content/Row 1/Time")
            ->Text();
    };
    EXPECT_EQ(first(), "01:01:50");
    Hear(4, [](Message& news) { news.Add("TID", "ben").Add("S", true).Add("T", std::int64_t(600'000'000)); });
    EXPECT_EQ(first(), "01:00:00");  // the ranking is updated
    OutgoingMessages::ClearMessages();
    Press(Key::Escape);
    Run(1);
    EXPECT_THAT(Sent(), HasSubstr("HANGAR"));
}

TEST_F(RunsOnStage, TheChestReturnsTheCrestAfterARefusal) {
    Enter();
    const InventoryKey crest(BlockType::JetRaceCrestGold);
    me->AddItemToInventory(crest, 2);
    const auto answer = [](bool succeeds) {
        Message news("SJetRaceR");
        news.Add("S", succeeds);
        if (succeeds) news.Add("rL", 1).Add("rT", int(RewardType::Gem)).Add("Amt", 50);
        ::Hear(news);
    };
    const auto open = [this] {
        ControllerHelper::rootUI->Open(Screen::JetRaceRouletteUI);
        Run(1);
        Tap(ControllerHelper::rootUI->GetMenufromCache(Screen::JetRaceRouletteUI)->node->Find("PositiveButton"));
        EXPECT_EQ(me->GetCount(InventoryKey(BlockType::JetRaceCrestGold)), 1);
        Press(Key::Escape);  // a shaking chest can't be left
        EXPECT_EQ(Top(), Screen::JetRaceRouletteUI);
    };
    open();
    answer(false);
    EXPECT_EQ(me->GetCount(crest), 2);
    Run(1);
    ASSERT_EQ(Top(), Screen::BluePopupUI);  // it reports the refusal, and the chest is gone
    Press(Key::Escape);
    Run(1);
    ASSERT_EQ(Top(), Screen::GameplayUI);

    open();
    const int gems = me->gems;
    answer(true);
    answer(false);  // nothing was paid for this one
    EXPECT_EQ(me->gems, gems + 50);
    EXPECT_EQ(me->GetCount(crest), 1);
    Run(2);
    Press(Key::Escape);  // closes the chest, then the screen
    EXPECT_EQ(Top(), Screen::JetRaceRouletteUI);
    Press(Key::Escape);
    EXPECT_EQ(Top(), Screen::GameplayUI);
}

TEST(Chase, IsAFunctionOfTheClock) {
    const DateTime start = DateTime::FromTicks(1'000'000'000);
    const Chase saw{.start = start, .speed = 5, .entranceSpeed = 2, .entranceSeconds = 4};
    const std::pair<double, float> ways[] = {{-3, 0}, {0, 0}, {2, 2}, {4, 8}, {10, 38}};
    for (const auto& [seconds, way] : ways) EXPECT_FLOAT_EQ(saw.WayAt(start.AddSeconds(seconds)), way) << seconds;
    EXPECT_FLOAT_EQ((Chase{.start = start, .speed = 5}).WayAt(start.AddSeconds(1)), 5);
}

namespace {
// The ways into runs, what they bring, and the way home.
class WholeRuns : public RoomStage {
protected:
    WholeRuns() {
        me->gems = 0;
        EnterRoom();
        Run(0.1f);
    }
    ~WholeRuns() override { ForgetWay(); }

    void Begin(WorldType type, int number, std::vector<std::int32_t> figures) {
        me->currentWorldType = type;
        kind = number;
        Tell(1, {{"WCSD", figures}});
        Changes();
    }
    void Tell(int event, std::initializer_list<std::pair<const char*, BSONValue>> facts = {}) const {
        Message news("SWD");
        news.Add("SWDt", kind).Add("SWDe", event);
        for (const auto& [key, value] : facts) news.Add(key, value);
        Hear(news, 1);
    }
    static void Use(BlockType type) {
        for (const ItemUse* use : Entered<ItemUse>::All())
            if (use->fits(type)) use->act(type);
        Run(1);
    }
    int kind = 0;
};
}  // namespace

TEST_F(WholeRuns, TheNetherPaysOnceAtItsExit) {
    constexpr int keys = 3, enemies = 2;
    for (const bool succeeds : {true, false}) {
        SCOPED_TRACE(succeeds);
        StaticPlayer::SetLastWorldBeforeTeleport();
        me->activePerks = {PerksType::GemResque};
        Begin(WorldType::NetherWorld, 1, {0, 0, 0, keys, 0, enemies, 0, 100, 200});
        const auto* run = Runs::RecordOf<NetherWorldClientSpecialData>();
        ASSERT_TRUE(run);
        Tell(2, {{"fIDs", std::vector<std::string>{"ben"}}});
        Tell(9, {{"TID", "me"},
                 {"IK", InventoryKey::InventoryKeyToInt(InventoryKey(BlockType::NetherKey))},
                 {NetStrings::Amount, 1},
                 {NetStrings::Count, keys}});
        EXPECT_EQ(run->keysCollected, 1);
        for (const char* who : {"ben", "me"})
            Tell(8, {{"TID", who},
                     {"AIid", 1},
                     {"GAmt", 5},
                     {"XP", 10},
                     {NetStrings::GemAmountTotal, 30},
                     {NetStrings::ExperienceTotal, 20}});
        EXPECT_EQ(run->enemiesKilled, enemies);
        EXPECT_EQ(run->GetStats("me").kills, 1);
        EXPECT_EQ(Changes(), "") << "nothing is paid on the way";
        if (succeeds) {
            Tell(4, {{"TID", "me"}, {"S", false}});
            EXPECT_EQ(Top(), Screen::GameplayUI) << "the exit is closed";
            EXPECT_EQ(Changes(), "");
            Tell(4, {{"TID", "ben"}, {"S", true}, {NetStrings::GemAmountTotal, 99}});
            EXPECT_EQ(Changes(), "") << "that was another's end";
            Tell(4, {{"TID", "me"}, {"S", true}, {NetStrings::GemAmountTotal, 130}, {"XP", 40}});
            EXPECT_THAT(Changes(), HasSubstr("gems 0 > 130"));
        } else {
            Tell(3, {{"TID", "ben"}});
            EXPECT_EQ(Top(), Screen::GameplayUI);
            Tell(3, {{"TID", "me"}});
            EXPECT_EQ(Changes(), "");
            EXPECT_THAT(Says("Middle/Note"), HasSubstr("exit: 22")) << "the perk has saved a quarter";
        }
        ASSERT_EQ(Top(), Screen::NetherWorldResultsUI);
        EXPECT_EQ(Runs::LastEnd().failure, !succeeds);
        Sent();
        Press(Key::Escape);
        Run(1);
        EXPECT_THAT(Sent(), HasSubstr("'TEST'")) << "back to where the player came from";
        Leave();
        me->worldClientSpecialData = nullptr;
        me->currentWorldType = WorldType::Default;
        me->gems = 0;
        EnterRoom();
    }
}

TEST_F(WholeRuns, TheDeepNetherGivesItsPrizeOnlyWhenCleared) {
    const InventoryKey prize(BlockType::NetherCrystal);
    Begin(WorldType::DeepNether, 2, {0, 1, InventoryKey::InventoryKeyToInt(prize), 4, 50});
    Tell(8, {{"AIid", 1}, {"XP", 10}, {"TID", "me"}});
    const auto finish = [&](bool succeeds) {
        Tell(4, {{"TID", "me"},
                 {"S", succeeds},
                 {"XP", 60},
                 {"CDat", CollectableData(prize.blockType, 4, prize.itemType).GetAsBSON()}});
    };
    finish(false);
    EXPECT_EQ(Changes(), "");
    finish(true);
    EXPECT_EQ(me->GetCount(prize), 4);
    ASSERT_EQ(Top(), Screen::DeepNetherResultsUI);
    EXPECT_EQ(Says("Middle/Progress/Text"), "1/1");
}

TEST_F(WholeRuns, AScrollIsUsedOnlyAfterConfirmation) {
    me->AddItemToInventory(InventoryKey(BlockType::ConsumableRedScroll), 2);
    for (const bool isYes : {false, true, true}) {
        Sent();
        Use(BlockType::ConsumableRedScroll);
        TapOn(isYes ? "PositiveButton" : "NegativeButton");
        EXPECT_EQ(Sent().find("ID='TTjW'") != std::string::npos, isYes);
        if (isYes) ForgetWay();
        EXPECT_EQ(me->GetCount(InventoryKey(BlockType::ConsumableRedScroll)), 2) << "the server takes it on arrival";
    }
}

TEST_F(WholeRuns, RacesArePaidForUntilTheDailyLimit) {
    me->currentWorldType = WorldType::Hangar;
    me->jetRaceRunsCount = 100;
    const auto open = [] {
        ControllerHelper::rootUI->Open(Screen::EntryFeeNPCUI);
        Run(1);
        Sent();
    };
    const auto pay = [] {
        TapOn("PositiveButton");
        return Sent();
    };
    me->jetRaceDailyRunsCount = 4;
    open();
    ASSERT_NE(Says("PositiveButton/PositiveText"), Text("FREE"));
    EXPECT_THAT(pay(), Not(HasSubstr("TTjW")));
    EXPECT_EQ(Top(), Screen::PopupBuyMoreGems);
    CloseAll();
    me->gems = FeeOfNextJetRace(*me);
    me->playerCostumeType = PlayerCostumeType::Werewolf;
    open();
    EXPECT_THAT(pay(), Not(HasSubstr("TTjW")));
    EXPECT_EQ(Top(), Screen::BluePopupUI) << "nobody can ride in a costume";
    CloseAll();
    me->playerCostumeType = PlayerCostumeType::None;
    open();
    EXPECT_THAT(pay(), HasSubstr("ID='TTjW'"));
    ForgetWay();
    me->jetRaceDailyRunsCount = 10;
    open();
    EXPECT_EQ(Says("PositiveButton/PositiveText"), Text("GET_VIP"));
    EXPECT_THAT(pay(), Not(HasSubstr("TTjW")));
    EXPECT_EQ(Top(), Screen::MainMenuShop);
    CloseAll();
    me->vipEndTime = BrindleTime::Get().AddDays(1);
    open();
    EXPECT_NE(Says("PositiveButton/PositiveText"), Text("GET_VIP")) << "VIPs have two more";
}

TEST_F(WholeRuns, IgorIsPaidAndTheTowerCountsItsBoxes) {
    Runs::EnterTower("CollectableLostSoulHalloween");
    EXPECT_THAT(Sent(), HasSubstr("ID='TTjW'"));
    Hear(Message("QP"));
    EXPECT_THAT(Sent(), HasSubstr("ID='QP'"));
    ForgetWay();

    me->currentWorldType = WorldType::HalloweenTower;
    Runs::HandleTower(Message("WREU").Add("WCSD", std::vector<std::int32_t>{30, 500, 10, 5}).Document());
    auto* run = Runs::RecordOf<HalloweenTowerClientSpecialData>();
    ASSERT_TRUE(run);
    run->EventPlayerDied({5, 15});
    Runs::ShowResultsUI(false, "");
    Run(1);
    ASSERT_EQ(Top(), Screen::ChallengeResultsUI);
    EXPECT_TRUE(Runs::LastEnd().failure) << "without a box the run has failed";
    EXPECT_EQ(Says("Middle/Progress/Text"), "50%");
    Sent();
    Run(13);
    EXPECT_THAT(Sent(), HasSubstr("ID='TTjW'")) << "players who wait are taken home";
}

TEST_F(WholeRuns, TheLaboratoryCountsForAllAndGivesItsBonusAtItsEnd) {
    Begin(WorldType::SecretBaseLaboratory, 3, {4, 0, 0, 10, 10, 300});
    auto* run = Runs::RecordOf<SecretBaseLaboratoryClientSpecialData>();
    ASSERT_TRUE(run);
    for (const char* who : {"ben", "me"}) Tell(8, {{"TID", who}, {"AIid", 1}, {"XP", 10}});
    Tell(5);
    EXPECT_EQ(std::tuple(run->enemiesKilled, run->localPlayerKills, run->xpCollected, run->roomsReached),
              std::tuple(2, 1, 20, 1));
    EXPECT_EQ(Changes(), "");
    Tell(4, {{"T", std::int64_t(65) * TimeSpan::ticksPerSecond}});
    EXPECT_THAT(Changes(), HasSubstr("XP 0 > 300"));
    EXPECT_EQ(run->completionTimeInSeconds, 65);
    EXPECT_EQ(Top(), Screen::GameplayUI) << "the boxes are still closed";
    Tell(3, {{"TID", "me"}});
    ASSERT_EQ(Top(), Screen::ChallengeResultsUI);
    EXPECT_EQ(Says("Middle/Progress/Text"), "50%");
}

TEST_F(WholeRuns, ARaceCountsOwnTokensAndEndsOnlyAtTheLine) {
    constexpr BlockType token = BlockType::JetRaceCrestSilver;
    Begin(WorldType::JetRace, 5, {0, 0, 60, int(token), int(BlockType::JetRaceCrestGold), 1});
    auto* race = Runs::RecordOf<JetRaceClientSpecialData>();
    ASSERT_TRUE(race);
    Tell(2, {{"fIDs", std::vector<std::string>{"me", "ben"}}});
    EXPECT_EQ(me->jetRaceDailyRunsCount, 1);
    Changes();
    for (const char* who : {"me", "ben"})
        Tell(10, {{"TID", who}, {NetStrings::BlockType, token}, {NetStrings::Amount, 3}});
    EXPECT_EQ(race->GetLocalPlayerStats()->coinsCollected, 3);
    EXPECT_THAT(Changes(), HasSubstr("JetRaceCrestSilver 0 > 3")) << "and not the other's";
    race->localPlayerFinished = true;
    Tell(4, {{"TID", "me"}, {"S", false}});
    EXPECT_FALSE(race->localPlayerFinished) << "not yet over the line, so it can be reported again";
    EXPECT_EQ(Top(), Screen::GameplayUI);
    Tell(4, {{"TID", "me"}, {"S", true}});
    EXPECT_EQ(Top(), Screen::JetRaceResultsUI) << "even without a time";
}

TEST_F(WholeRuns, SuccessesOfOthersInTheNetherAreShown) {
    world->worldName = ConfigData::GetWorldNameFromWorldType(WorldType::NetherWorld);
    hud->SetupSpecialButtonAndNotification();  // the news appears next to it
    Arrive("ben");
    Begin(WorldType::NetherWorld, 1, {0, 0, 0, 3, 0, 5, 0, 100, 200});
    Tell(2, {{"fIDs", std::vector<std::string>{"ben"}}});
    const auto told = [this](const char* piece) {
        return BaseMenuUI::FindComponent<Label>(hud->specialNotification, std::string("NetherNotice/") + piece)->Text();
    };
    Tell(9, {{"TID", "ben"},
             {"IK", InventoryKey::InventoryKeyToInt(InventoryKey(BlockType::NetherKey))},
             {NetStrings::Amount, 2},
             {NetStrings::Count, 3}});
    EXPECT_EQ(told("What"), Text("KEY_FOUND_BY"));
    EXPECT_EQ(told("Name"), "ben");
    EXPECT_THAT(told("Reward"), HasSubstr("2/3"));
    Run(4);
    Tell(4, {{"TID", "ben"}, {"S", true}});
    EXPECT_EQ(told("What"), Text("PLAYER_FINISHED"));
    EXPECT_TRUE(Runs::RecordOf<NetherWorldClientSpecialData>()->GetStats("ben").finished);
}

TEST_F(WholeRuns, ARiftTakesThePlayerOnlyWhenGranted) {
    for (const char* id : {"RiftReq", "PortCryptR"}) {
        SCOPED_TRACE(id);
        const BlockType type = id[0] == 'R' ? BlockType::RiftPortal : BlockType::PortalCryptic;
        const Vector2i p = here + Vector2i{1, 0};
        world->SetBlock(BlockType::None, p);
        world->SetBlock(type, p);
        const DateTime end = BrindleTime::Get().AddSeconds(600);
        for (const bool isGranted : {false, true}) {
            Sent();
            Hear(Message(id).Add(p).Add("S", isGranted).Add("T", end.ticks).Add("TWID", "DEEP"));
            EXPECT_EQ(me->worldTimeLimitEndTimestamp == end, isGranted);
            EXPECT_EQ(Sent().find("ID='TTJWC'") != std::string::npos, isGranted);
        }
        ForgetWay();
        me->worldTimeLimitEndTimestamp = {};
    }
}

// Each client decides by the clock whether the saw has caught its own player.
TEST_F(RunsOnStage, TheSawKillsOnceInEachRace) {
    for (int race = 0; race < 2; race++) {
        EnterRace();
        Install();
        SessionState::connectionStatus = PlayerConnectionStatus::InRoom;
        const auto start = [](double secondsAgo, int speed) {
            Hear(7, [&](Message& news) { news.Add("T", std::vector<std::int64_t>{2, In(-secondsAgo), 0, 0, speed}); });
            Run(0.4f);
        };
        Sent();
        start(1, 1);
        EXPECT_FALSE(controller->player->IsPlayerDead()) << "it is far behind";
        start(60, 10'000);
        EXPECT_TRUE(controller->player->IsPlayerDead());
        const std::string told = Sent();
        ASSERT_THAT(told, HasSubstr("ID='PDC'"));
        EXPECT_EQ(told.find("ID='PDC'"), told.rfind("ID='PDC'")) << "the death is reported only once";
        Leave();
        me->worldClientSpecialData = nullptr;
    }
}
