// A new window size rebuilds the display. Whatever it showed must be there again, without being listed here.
#include "client/ui/hud/WorldButtonsUI.h"
#include "engine/ui/Canvas.h"
#include "features/friends/Friends.h"
#include "features/quests/Quests.h"
#include "model/config/Bubbles.h"
#include "tests/client/RoomStage.h"
#include "tests/client/Shown.h"

namespace {
class NewDisplay : public RoomStage {
protected:
    static std::string Display() {  // sorted, as layers don't matter
        std::vector<std::string> pieces = Split(::Shown(*RootUI::GetParentForMenus()), '\n');
        std::ranges::sort(pieces);
        return Join(pieces, "\n");
    }
    static void MakeAnew() {
        RootUI::GetParentForMenus()->GetComponent<Canvas>()->resized.Call(Window::Size());
        Run(1);
    }
};
}  // namespace

TEST_F(NewDisplay, ShowsWhatTheOldOneDid) {
    EnterRoom();
    Arrive("ben");
    const auto ask = [](const char* command) {
        Hear(Message("Trade").Add(NetStrings::TradeCommand, command).Add(NetStrings::TradePartner, "ben"));
    };
    const struct {
        const char* what;
        std::function<void()> begin;
    } lasting[] = {
        {"nothing", [] {}},
        {"a robot's words",
         [&] {
             Stand(BlockType::HelloBot, "me");
             controller->ShowRemoteTimedSignMessage(p, 60, "Hello");
         }},
        {"a race", [&] { me->StartRaceTimer(DateTime::UtcNow().ticks); }},
        {"friends' news", [&] { FriendsUI::ShowNotificationIcon(true); }},
        {"a thing that wasn't looked at", [&] { me->AddItemToInventory(soil, 1); }},
        {"a prize that waits",
         [&] { hud->GetAchievementNotification()->ShowWhenPossible("Done", "ui/hud/LevelUp", {}); }},
        {"the wrench", [&] { controller->SelectTool(SelectedTool::ToolWrench); }},
        {"a request", [&] { ask(NetStrings::AskTrade); }},
        {"words", [&] { controller->player->ShowSpeechBubble(std::string(80, 'a'), SpeechBubbleVisualLookType{}); }},
        {"a battle",
         [&] {
             controller->player->battleStateInLastMapPoint = BattleState::DefaultBattle;
             hud->ActivateBattleMode();
             Run(3);  // until the banner has gone
         }},
    };
    for (const auto& [what, begin] : lasting) {
        SCOPED_TRACE(what);
        begin();
        Run(1);
        const std::string before = Display();
        MakeAnew();
        hud = ControllerHelper::gameplayUI;
        EXPECT_EQ(Difference(before, Display()), "");
    }
    Sent();
    Run(10);
    EXPECT_THAT(Sent(), testing::HasSubstr("TradeCommand='CT'")) << "ten seconds after the request";
    NetworkPlayers::ResetOtherPlayers();
}

TEST_F(NewDisplay, ShowsReadableTextOnEveryPhone) {
    EnterRoom();
    controller->player->ShowSpeechBubble("Hello", SpeechBubbleVisualLookType{});
    const struct {
        int width, height;
        float dots;
    } phones[] = {{2340, 1080, 400}, {3200, 1440, 525}, {1600, 720, 270}, {1280, 720, 300}};
    for (const auto& [width, height, dots] : phones) {
        ASSERT_TRUE(Window::Resize(width, height, dots));
        Run(1);
        float capital = 0;  // in millimetres
        for (const Label* label : RootUI::GetParentForMenus()->GetComponentsInChildren<Label>())
            if (label->Text() == "Hello") capital = label->FontSize() * label->node->Scale().y * 5 / 8 / dots * 25.4f;
        EXPECT_GE(capital, 1) << width << " x " << height;
    }
}

TEST_F(NewDisplay, PutsABlockBackInTheBeltAfterItRanOut) {
    EnterRoom();
    me->AddItemToInventory(soil, 1);
    hud->inventoryControl->SelectFromInventory(soil, true);
    MakeAnew();
    me->RemoveItemsFromInventory(soil, 1);
    EXPECT_TRUE(me->GetBeltItem().IsNone());
    me->AddItemToInventory(soil, 1);
    EXPECT_EQ(me->GetBeltItem(), soil);
}

TEST_F(NewDisplay, CanBeRebuiltInItsFirstFrame) {
    EnterRoom();
    const UIDrawerVisibilityState place = hud->inventoryControl->GetVisibilityState();
    RootUI::GetParentForMenus()->GetComponent<Canvas>()->resized.Call(Window::Size());
    while (hud) Engine::RunFrame(0.02f);
    MakeAnew();
    EXPECT_EQ(ControllerHelper::gameplayUI->inventoryControl->GetVisibilityState(), place);
}

TEST_F(NewDisplay, ReleasesWhatAFingerHeldInTheOldOne) {
    EnterRoom();
    const Vector2 finger = hud->leftMoveButton->GetRectangle()->OnScreen().Center();
    Input::PutTouch(0, Input::Phase::Began, finger);
    Run(0.1f);
    EXPECT_TRUE(controller->player->leftButton);
    MakeAnew();
    Input::PutTouch(0, Input::Phase::Ended, finger);
    Run(0.1f);
    EXPECT_FALSE(controller->player->leftButton);
}

TEST_F(NewDisplay, ContinuesWhatTheOldOneHadBegun) {
    EnterRoom();
    hud->GetAchievementNotification()->ShowWhenPossible("Done", "ui/hud/LevelUp", {});
    ControllerHelper::worldButtonsUI->GoToMainMenu(2);
    MakeAnew();
    EXPECT_THAT(Display(), testing::HasSubstr("Done")) << "it was just appearing";
    Run(15);
    EXPECT_THAT(::Sent(), testing::AllOf(testing::HasSubstr("ID='LW'"), testing::HasSubstr("ID='GFLi'")));
}
