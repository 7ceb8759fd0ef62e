#include "ui/mainmenu/MainMenuPage.h"

#include "ui/mainmenu/MainMenuBottomBar.h"
#include "ui/mainmenu/MainMenuLogic.h"

float DisplayMetricsUtil::GetScale(UIElement element) {
    if (!ScreenScale::IsSmallScreen()) return 1;
    switch (element) {
        case UIElement::Popup: return 1.4f;
        case UIElement::HelperBubble:
        case UIElement::ButtonOrange: return 1.35f;
        case UIElement::LoginContents: return 1.3f;
        case UIElement::ShopMainCategory:
        case UIElement::ShopItem:
        case UIElement::ShopSubItem: return 1;
        default: return 1.2f;
    }
}

void MainMenuPage::SetupMenu(int width, int height) {
    const float bar = MainMenuBottomBar::HeightOn(height);
    visibleScale = globalScaleFactor();
    node->rectangle->SetAnchor({0.5f, 0.5f});
    node->rectangle->SetSize(Vector2{float(width), float(height) - bar} / visibleScale);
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
    if (MainMenuLogic* menu = MainMenuLogic::GetInstance()) menu->SetMenuAnimating(false);
}
void MainMenuPage::HideCompleted() {
    tweenState = MenuTweenState::Hidden;
    node->SetActive(false);
}

void MainMenuPage::LeaveFor(Screen next) { MainMenuLogic::GetInstance()->GoToPage(next); }
