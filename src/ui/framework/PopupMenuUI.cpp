/*
 * Shows and hides a popup by scaling its node, and keeps tweenState in step. SetupMenu picks the
 * visible scale but leaves the menu at the hidden one; the two routines wait a frame and hand over
 * to Animate, which finishes in ShowCompleted or HideCompleted.
 */
#include "ui/framework/PopupMenuUI.h"

void PopupMenuUI::SetupMenu(int, int) {
    visibleScale = globalScaleFactor();
    node->SetLocalScale({globalHiddenScale, globalHiddenScale});
}

void PopupMenuUI::DoVisualRefresh() {
    node->SetLocalScale({globalHiddenScale, globalHiddenScale});
    node->SetLocalPosition({});
}

Routine PopupMenuUI::DoShowAnimation(bool doInstant) {
    co_await Wait::NextFrame();
    Animate(true, doInstant);
}
Routine PopupMenuUI::DoHideAnimation(bool doInstant) {
    co_await Wait::NextFrame();
    Animate(false, doInstant);
}

void PopupMenuUI::Animate(bool show, bool instant) {
    const float scale = show ? visibleScale : globalHiddenScale;
    const auto end = [this, show] { show ? ShowCompleted() : HideCompleted(); };
    if (instant && honoursInstant) {
        // With a tween under way, that one is finished, and the scale isn't set by hand.
        if (menuTween.IsRunning()) return menuTween.FinishNow();
        node->SetLocalScale({scale, scale});
        return end();
    }
    tweenState = MenuTweenState::Tweening;
    // Both ways it is quick while it is small.
    menuTween = Tweens::Scale(node, {scale, scale}, defaultScaleSpeed)
                    .With(show ? Ease::BackOut : Ease::QuartIn)
                    .WhenDone(this, end);
}

void PopupMenuUI::HideCompleted() {
    tweenState = MenuTweenState::Hidden;
    // Switched off after the shrinking, which couldn't be seen otherwise.
    node->SetActive(false);
}
