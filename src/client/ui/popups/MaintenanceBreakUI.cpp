// A sign at the top of the world that counts down to a break of the servers. It stays until the player leaves, below
// the bars of experience and of the time that is left, and behind the chat's drawer. On a narrow screen the notices of
// achievements reach as far as the middle: there it hangs below them, too.
#include <algorithm>

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "engine/device/Window.h"
#include "features/quests/Quests.h"
#include "model/config/text/TextFormats.h"
#include "model/config/text/TextManager.h"
#include "model/transport/AsynchronousClient.h"
#include "model/transport/BrindleTime.h"

namespace {
class MaintenanceBreakUI : public BaseMenuUI {
public:
    void SetLocalizedTexts() override { SetLabel("Sign/Title", Text("MAINTENANCE_BREAK")); }
    void SetupMenu(int, int) override {
        const float scale = globalScaleFactor();
        node->rectangle->Fill();
        sign = FindGameObject("Sign")->rectangle;
        sign->node->SetLocalScale({scale, scale});
        sign->SetAnchoredPosition(above);
    }
    bool IsPartOfMenuStack() const override { return false; }
    void SetPlayerMenuStatusIcon(bool) override {}
    void OnMisclick() override {}
    Routine DoShowAnimation(bool) override {
        co_await Wait::NextFrame();
        ControllerHelper::rootUI->SetSiblingIndexOfElement(screen, 0);
        menuTween = Tweens::AnchoredPosition(sign, Place(), 0.3f);
    }
    void Update() override {
        if (!menuTween.IsRunning()) sign->SetAnchoredPosition(Place());
        const TimeSpan left = std::max(AsynchronousClient::maintenanceStartTime - BrindleTime::Get(), TimeSpan());
        SetLabel("Sign/Counter", Text("STARTING_IN_X", {TextManager::ParseTimespan(left)}));
    }

private:
    static constexpr Vector2 above{0, 320};
    Vector2 Place() const {
        const BaseMenuUI* bar = ControllerHelper::rootUI->GetMenufromCache(Screen::WorldTimeLeftBarUI);
        const bool isUnderBar = bar && bar->tweenState != MenuTweenState::Hidden;
        return {0, -std::max((isUnderBar ? 176 : 92) * globalScaleFactor(), EndOfNotices())};
    }
    // From the top of the screen; 0 where there is room beside them.
    float EndOfNotices() const {
        const GameplayUI* display = ControllerHelper::gameplayUI;
        if (!display) return 0;
        const Rect notice = FindGameObject(display->GetAchievementNotification()->node, "Plate")->rectangle->OnScreen();
        const Vector2 screen = Window::Size();
        const float signsLeftEdge = (screen.x - sign->Width() * sign->node->LocalScale().x) / 2;
        return notice.x + notice.width < signsLeftEdge ? 0 : screen.y - notice.y + 4;
    }
    Ref<Rectangle> sign;
};
const ScreenMaker<MaintenanceBreakUI> ENTRY{Screen::MaintenanceBreakUI};
}  // namespace
