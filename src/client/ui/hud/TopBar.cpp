#include "client/ui/hud/TopBar.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"

void TopBar::SetupMenu(int, int) {
    const float scale = globalScaleFactor();
    node->rectangle->Fill();
    items = FindGameObject("TopItems")->rectangle;
    items->node->SetLocalScale({scale, scale});
    items->SetAnchoredPosition(above);
    std::erase_if(all, [](const auto& bar) { return !bar; });
    all.emplace_back(this);
}
bool TopBar::IsAnyShown() {
    return std::ranges::any_of(all, [](const auto& bar) { return bar && bar->tweenState != MenuTweenState::Hidden; });
}
bool TopBar::Crosses(const Rect& words) {
    return std::ranges::any_of(
        all, [&](const auto& bar) { return bar && bar->node->IsActive() && bar->items->OnScreen().Overlaps(words); });
}
Routine TopBar::DoShowAnimation(bool) {
    co_await Wait::NextFrame();
    Comes();
    ControllerHelper::rootUI->SetSiblingIndexOfElement(screen, 0);  // behind the chat's drawer
    Slide({}, MenuTweenState::Visible);
}
Routine TopBar::DoHideAnimation(bool) {
    co_await Wait::NextFrame();
    Slide(above, MenuTweenState::Hidden);
    Goes();
}
void TopBar::Slide(Vector2 to, MenuTweenState atTheEnd) {
    tweenState = MenuTweenState::Tweening;
    menuTween = Tweens::AnchoredPosition(items, to, defaultScaleSpeed).WhenDone(this, [this, atTheEnd] {
        tweenState = atTheEnd;
        node->SetActive(atTheEnd == MenuTweenState::Visible);
    });
}
