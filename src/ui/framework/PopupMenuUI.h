// A screen that pops up: it waits a frame, grows to its size, and shrinks away again when it hides.
#pragma once
#include "ui/framework/BaseMenuUI.h"

class PopupMenuUI : public BaseMenuUI {
public:
    void SetupMenu(int width, int height) override;  // takes the size that suits the screen
    void DoVisualRefresh() override;                 // starts small, in the middle
    bool DoesMenuNeedBlackVeil() const override { return true; }
    Routine DoShowAnimation(bool doInstant) override;
    Routine DoHideAnimation(bool doInstant) override;

protected:
    float visibleScale = 1;
    bool honoursInstant = false;  // most animate even when they are asked to be quick
    virtual void ShowCompleted() { tweenState = MenuTweenState::Visible; }
    virtual void HideCompleted();
    void Animate(bool show, bool instant);
};
