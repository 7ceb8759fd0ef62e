// A page of the main menu: it fills the space above the bottom bar, and grows and shrinks when the pages change.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"

class MainMenuPage : public BaseMenuUI {
public:
    void SetupMenu(int width, int height) override;
    Routine DoShowAnimation(bool doInstant) override;
    Routine DoHideAnimation(bool doInstant) override;
    void DoVisualRefresh() override;
    void OnMisclick() override {}
    void ForceHideInstantly();  // in the middle of its animation

    // The menu goes on to another page; one that has to put things away first does so, then calls GoToPage.
    virtual void LeaveFor(Screen next);

protected:
    float visibleScale = 1;
    virtual Vector2 SmallestSize() const { return {1, 1}; }  // in its own measure; on less room it shrinks
    virtual void ShowCompleted();
    virtual void HideCompleted();

private:
    void Animate(bool show, bool instant);
};

// One that the page of worlds leads to, with a button back.
class MainMenuSubPage : public MainMenuPage {
public:
    void HardwareBackButtonPressed() override;

protected:
    Vector2 SmallestSize() const override { return {1700, 1000}; }
    void ShowCompleted() override;
};
