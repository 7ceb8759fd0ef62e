// A sign at the top of the world that counts down to a break of the servers. It stays until the player leaves, below
// the bars of experience and of the time that is left, and behind the chat's drawer.
#include "base/Text.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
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
        return Vector2{0, isUnderBar ? -176.0f : -92.0f} * globalScaleFactor();
    }
    Ref<Rectangle> sign;
};
const ScreenMaker<MaintenanceBreakUI> ENTRY{Screen::MaintenanceBreakUI};
}  // namespace
