// What all screens of placed items share, tried with one that shows nothing.
#include "client/session/NetworkClient.h"
#include "client/ui/items/PlacedItemUI.h"
#include "client/ui/popups/Ask.h"
#include "engine/ui/LayoutFile.h"
#include "features/shop/Shop.h"
#include "tests/client/Hear.h"
#include "tests/client/HudStage.h"
#include "tests/client/StandIn.h"

using testing::HasSubstr;
using testing::Not;

namespace {
constexpr Screen trial = Screen::DevToolsUI;
bool showFails = false;

class TrialScreen : public PlacedItemUI {
    void Show() override {
        if (showFails) throw std::runtime_error("on trial");
    }
    void Write(WorldItemBase& item) const override { item.doDamageNow = true; }
};

class PlacedItems : public HudStage {
    const StandIn<TrialScreen> trialOne{trial};

protected:
    PlacedItems() { Layouts::UseSkeletons(true); }
    ~PlacedItems() override {
        Leave();
        showFails = false;
        Layouts::UseSkeletons(false);
    }
    void EnterWithAChest() {
        Enter();
        if (!ControllerHelper::networkClient) Node::Create("NetworkClient")->AddComponent<NetworkClient>();
        Run(0.1f);
        chest = here + Vector2i{1, 0};
        world->SetBlock(BlockType::None, chest);
        world->SetBlock(BlockType::SmallChest, chest);
        Sent();
    }
    static void Answer(bool isOurs) {
        Hear(Message("TTSWi").Add("S", isOurs));
        Run(0.6f);
    }
    static int CountOf(const std::string& id, const std::string& sent) {
        int count = 0;
        for (std::size_t at = 0; (at = sent.find("ID='" + id + "'", at)) != std::string::npos; at++) count++;
        return count;
    }
    PlacedItemUI& Shown() const { return *ControllerHelper::rootUI->GetUIElementOfType<PlacedItemUI>(); }

    Vector2i chest;
};
}  // namespace

TEST_F(PlacedItems, EveryWayOfLeavingReleasesTheItemOnce) {
    struct Way {
        const char* name;
        std::function<void()> leave;
        bool alsoBefore = true;
    };
    const Way ways[] = {
        {"a button", [this] { Shown().Press([this] { Shown().Accept(); }); }, false},
        {"a tap beside",
         [] {
             Input::PutTouch(0, Input::Phase::Began, {20, 360});
             Input::PutTouch(0, Input::Phase::Ended, {20, 360});
         },
         false},
        {"the back key", [] { Press(Key::Escape); }},
        {"distance",
         [this] {
             controller->player->node->SetPosition(WorldController::ConvertMapPointToWorldPoint(here + Vector2i{0, 9}));
         }},
        {"death", [this] { controller->player->KillPlayer(BlockType::FrostTrap); }},
        {"an error", [] { showFails = true; }},
        {"another screen", [] { ControllerHelper::rootUI->SwapToMenu(trial, Screen::OptionsMenuUI); }},
    };
    for (const bool isBefore : {false, true})
        for (const Way& way : ways) {
            if (isBefore && !way.alsoBefore) continue;
            SCOPED_TRACE(fmt::format("{} {}", way.name, isBefore ? "before the answer" : ""));
            EnterWithAChest();
            if (way.name == std::string("an error")) showFails = true;
            PlacedItemUI::Open(trial, chest, Use::Alone);
            PlacedItemUI::Open(trial, chest, Use::Alone);
            EXPECT_EQ(CountOf("TTSWi", Sent()), 1) << "one request at a time";
            if (!isBefore) Answer(true);
            if (!isBefore && !showFails) {
                ASSERT_EQ(Top(), trial);
                ASSERT_EQ(CountOf("RWI", Sent()), 0);
            }
            way.leave();
            Run(0.1f);
            if (isBefore) Answer(true);
            Run(0.8f);
            EXPECT_NE(Top(), trial);
            EXPECT_EQ(CountOf("RWI", Sent()), 1);
            showFails = false;
            Leave();
        }
}

TEST_F(PlacedItems, AnItemInUseByAnotherOnlySaysSo) {
    EnterWithAChest();
    PlacedItemUI::Open(trial, chest, Use::Alone);
    Answer(false);
    EXPECT_EQ(Top(), Screen::GameplayUI);
    EXPECT_EQ(Notes().size(), 1u);
    EXPECT_THAT(Sent(), Not(HasSubstr("RWI")));
    PlacedItemUI::Open(trial, chest, Use::Alone);
    Answer(true);
    EXPECT_EQ(Top(), trial);
}

TEST_F(PlacedItems, SettingsGoIntoTheTilesLatestRecord) {
    const struct {
        const char* meanwhile;
        BlockType block;
        bool isSameItem, isSent;
    } cases[] = {{"the server's copy", BlockType::SmallChest, true, true},
                 {"another chest", BlockType::SmallChest, false, false},
                 {"a sign", BlockType::GuestBook, false, false}};
    EnterWithAChest();
    for (const auto& [meanwhile, block, isSameItem, isSent] : cases) {
        SCOPED_TRACE(meanwhile);
        world->SetBlock(BlockType::None, chest);
        world->SetBlock(BlockType::SmallChest, chest);
        bool wasTold = false;
        PlacedItemUI::Open(trial, chest, Use::Shared, [&] { wasTold = true; });
        Run(0.6f);
        const int itemId = world->GetWorldItemData(chest)->itemId;
        world->SetBlock(BlockType::None, chest);
        world->SetBlock(block, chest);
        const WorldItem now = world->GetWorldItemData(chest);
        now->itemId = isSameItem ? itemId : itemId + 1000;
        Sent();
        Shown().Accept();
        EXPECT_EQ(now->doDamageNow, isSent);
        EXPECT_EQ(wasTold, isSent);
        EXPECT_EQ(CountOf("WIU", Sent()), isSent ? 1 : 0);
        Run(0.6f);
    }
}

TEST_F(PlacedItems, AScreenAndItsQuestionsCloseWithTheItem) {
    EnterWithAChest();
    for (const BlockType next : {BlockType::None, BlockType::SmallChest}) {
        SCOPED_TRACE(NameOf(next));
        PlacedItemUI::Open(trial, chest);
        Run(0.6f);
        Shown().Press([] {
            AskAmount({.most = 9, .onYes = [](int) {
                           Ask({.body = "Sure?"});
                           Ask({.body = "Really?"});
                       }});
        });
        Run(0.6f);
        ASSERT_EQ(Top(), Screen::SliderUI);
        Press(Key::Enter);
        Run(0.6f);
        ASSERT_EQ(Top(), Screen::BluePopupUI);
        Ask({.body = "of somebody else"});
        world->SetBlock(BlockType::None, chest);
        if (next != BlockType::None) world->SetBlock(next, chest);
        Run(1.5f);
        EXPECT_EQ(Top(), Screen::BluePopupUI) << "the other question was still waiting";
        Press(Key::Enter);
        Run(0.6f);
        EXPECT_EQ(Top(), Screen::GameplayUI);
        world->SetBlock(BlockType::None, chest);
        world->SetBlock(BlockType::SmallChest, chest);
    }
}

// A purchase goes on when the station that led to the shop is gone.
TEST_F(PlacedItems, ScreensOpenedByAnItemCloseWithItExceptTheShop) {
    EnterWithAChest();
    for (const Screen opened : {Screen::LanguageSelectUI, Screen::MainMenuShop}) {
        SCOPED_TRACE(NameOf(opened));
        PlacedItemUI::Open(trial, chest);
        Run(0.6f);
        Shown().Press(
            [opened] { opened == Screen::MainMenuShop ? Shop::Open() : ControllerHelper::rootUI->Open(opened); });
        Run(0.6f);
        ASSERT_EQ(Top(), opened);
        world->SetBlock(BlockType::None, chest);
        Run(1.5f);
        EXPECT_EQ(Top(), opened == Screen::MainMenuShop ? opened : Screen::GameplayUI);
        ControllerHelper::rootUI->Close(opened);
        Run(1);
        EXPECT_EQ(Top(), Screen::GameplayUI);
        world->SetBlock(BlockType::SmallChest, chest);
    }
}

TEST_F(PlacedItems, AMissingAnswerBlocksNothing) {
    EnterWithAChest();
    PlacedItemUI::Open(trial, chest, Use::Alone);
    Run(5.5f);
    PlacedItemUI::Open(trial, chest, Use::Alone);
    EXPECT_EQ(CountOf("TTSWi", Sent()), 2);
    Answer(true);
    EXPECT_EQ(Top(), trial);
}
