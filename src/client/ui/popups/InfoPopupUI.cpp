#include "client/ui/popups/InfoPopupUI.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "engine/scene/Clock.h"

namespace {
const ScreenMaker<InfoPopupUI> ENTRY{Screen::InfoPopupUI};
}

void InfoPopupUI::Say(const std::string& title, const std::string& body) {
    titleText = title;
    infoText = body;
    RootUI* root = ControllerHelper::rootUI;
    if (!root) return;
    auto* shown = root->GetUIElementOfType<InfoPopupUI>();
    if (shown && shown->tweenState != MenuTweenState::Hidden) {
        shown->menuTween.Drop();
        shown->HideCompleted();
    }
    root->Open(Screen::InfoPopupUI);
}

void InfoPopupUI::SetupMenu(int, int) { HideCompleted(); }

void InfoPopupUI::DoVisualRefresh() {
    constexpr float belowExperience = 90;  // there it doesn't hide the avatar
    node->SetLocalScale({globalScaleFactor(), globalScaleFactor()});
    node->rectangle->SetAnchoredPosition({0, -belowExperience * globalScaleFactor()});
    SetLabel("MessageBG/TitleText", titleText);
    SetLabel("MessageBG/BodyText", infoText);
}

Routine InfoPopupUI::DoShowAnimation(bool) {
    co_await Wait::NextFrame();
    Fade(true);
}
Routine InfoPopupUI::DoHideAnimation(bool) {
    co_await Wait::NextFrame();
    Fade(false);
}

void InfoPopupUI::Fade(bool show) {
    menuTween = Tweens::Alpha(node->rectangle, show ? 1 : 0, defaultScaleSpeed).WhenDone(this, [this, show] {
        if (!show) return HideCompleted();
        tweenState = MenuTweenState::Visible;
        windowLifetime = maxWindowLifetime;
    });
}

void InfoPopupUI::HideCompleted() {
    node->rectangle->alpha = 0;
    tweenState = MenuTweenState::Hidden;
    node->SetActive(false);
}

void InfoPopupUI::Update() {
    if (tweenState != MenuTweenState::Visible) return;
    windowLifetime -= Clock::deltaTime;
    if (windowLifetime <= 0) HideMenu(false);
}
