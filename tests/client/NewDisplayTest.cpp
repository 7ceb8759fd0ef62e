// Another window size makes the display anew. Whatever it showed is there again, without being named here.
#include "engine/ui/Canvas.h"
#include "features/friends/Friends.h"
#include "model/config/Bubbles.h"
#include "tests/client/RoomStage.h"
#include "tests/client/Shown.h"

namespace {
class NewDisplay : public RoomStage {
protected:
    static std::string Display() {  // whatever lies over whatever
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
        {"a race", [&] { me->StartRaceTimer(DateTime::UtcNow().ticks); }},
        {"friends' news", [&] { FriendsUI::ShowNotificationIcon(true); }},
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
    EXPECT_THAT(Sent(), testing::HasSubstr("TradeCommand='CT'")) << "ten seconds after he has asked";
    NetworkPlayers::ResetOtherPlayers();
}

TEST_F(NewDisplay, LetsGoOfWhatAFingerHeldInTheOldOne) {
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
