#include "client/ui/mainmenu/MainMenuPage.h"

#include <algorithm>

#include "client/ui/mainmenu/MainMenuBottomBar.h"
#include "client/ui/mainmenu/MainMenuLogic.h"

void MainMenuPage::SetupMenu(int width, int height) {
    constexpr float largest = 1.2f;  // compared with popups, if there is room
    const float bar = MainMenuBottomBar::HeightOn(height);
    const Vector2 room{float(width), float(height) - bar}, needed = SmallestSize();
    visibleScale = std::min({globalScaleFactor() * largest, room.x / needed.x, room.y / needed.y});
    node->rectangle->SetAnchor({0.5f, 0.5f});
    node->rectangle->SetSize(room / visibleScale);
    node->rectangle->SetAnchoredPosition({0, bar / 2});
}

void MainMenuPage::DoVisualRefresh() { node->SetLocalScale({globalHiddenScale, globalHiddenScale}); }

Routine MainMenuPage::DoShowAnimation(bool doInstant) {
    if (!doInstant) {
        co_await Wait::NextFrame();
    }
    Animate(true, doInstant);
}
Routine MainMenuPage::DoHideAnimation(bool doInstant) {
    if (!doInstant) {
        co_await Wait::NextFrame();
    }
    Animate(false, doInstant);
}

void MainMenuPage::Animate(bool show, bool instant) {
    const float scale = show ? visibleScale : globalHiddenScale;
    const auto end = [this, show] { show ? ShowCompleted() : HideCompleted(); };
    menuTween.Drop();
    if (instant) {
        node->SetLocalScale({scale, scale});
        return end();
    }
    tweenState = MenuTweenState::Tweening;
    menuTween = Tweens::Scale(node, {scale, scale}, MainMenuLogic::timeMenuTransition)
                    .With(show ? Ease::QuintOut : Ease::QuadIn)
                    .WhenDone(this, end);
}

void MainMenuPage::ForceHideInstantly() {
    StopAllRoutines();
    Animate(false, true);
}

void MainMenuPage::ShowCompleted() {
    tweenState = MenuTweenState::Visible;
    if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) menu->menuAnimating = false;
}
void MainMenuPage::HideCompleted() {
    tweenState = MenuTweenState::Hidden;
    node->SetActive(false);
}

void MainMenuPage::LeaveFor(Screen next) { MainMenuLogic::GetInstance()->GoToPage(next); }

void MainMenuSubPage::HardwareBackButtonPressed() { MainMenuBottomBar::GetInstance()->WorldsButtonClicked(); }

void MainMenuSubPage::ShowCompleted() {
    MainMenuPage::ShowCompleted();
    MainMenuLogic::GetInstance()->ShowBackButton();
}
