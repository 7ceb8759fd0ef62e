// Runs through special worlds, as the server tells them: the banner, the pursuer, the results and the way home.
#include "client/session/MessageTable.h"
#include "client/session/NetworkClient.h"
#include "client/ui/widgets/Banner.h"
#include "features/runs/Pursuer.h"
#include "features/runs/Runs.h"
#include "model/data/RoulettePrizes.h"
#include "model/requests/Message.h"
#include "model/transport/BrindleTime.h"
#include "tests/client/HudStage.h"

using testing::HasSubstr;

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
        MessageTable::Find("SWD")->handle(news.Document());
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

TEST_F(RunsOnStage, TheBannerWaitsCountsAndGoes) {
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
    Hear(2);  // the server's word comes late: the sign has its four seconds, once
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
    EXPECT_EQ(first(), "01:00:00");  // the ranking is alive
    OutgoingMessages::ClearMessages();
    Press(Key::Escape);
    Run(1);
    EXPECT_THAT(Sent(), HasSubstr("HANGAR"));
}

TEST_F(RunsOnStage, TheChestReturnsACrestThatItsAnswerRefuses) {
    Enter();
    const InventoryKey crest(BlockType::JetRaceCrestGold);
    me->AddItemToInventory(crest, 2);
    const auto answer = [](bool succeeds) {
        Message news("SJetRaceR");
        news.Add("S", succeeds);
        if (succeeds) news.Add("rL", 1).Add("rT", int(RewardType::Gem)).Add("Amt", 50);
        MessageTable::Find("SJetRaceR")->handle(news.Document());
    };
    const auto open = [this] {
        ControllerHelper::rootUI->Open(Screen::JetRaceRouletteUI);
        Run(1);
        Tap(ControllerHelper::rootUI->GetMenufromCache(Screen::JetRaceRouletteUI)->node->Find("PositiveButton"));
        EXPECT_EQ(me->GetCount(InventoryKey(BlockType::JetRaceCrestGold)), 1);
        Press(Key::Escape);  // one that shakes can't be left
        EXPECT_EQ(Top(), Screen::JetRaceRouletteUI);
    };
    open();
    answer(false);
    EXPECT_EQ(me->GetCount(crest), 2);
    Run(1);
    ASSERT_EQ(Top(), Screen::BluePopupUI);  // it says so, and the chest has gone
    Press(Key::Escape);
    Run(1);
    ASSERT_EQ(Top(), Screen::GameplayUI);

    open();
    const int gems = me->gems;
    answer(true);
    answer(false);  // about nothing that was paid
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
