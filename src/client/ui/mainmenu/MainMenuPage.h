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
    void ForceHideInstantly();  // even during its animation

    // Called when the menu changes to another page. A page can put its things away first, and then call GoToPage.
    virtual void LeaveFor(Screen next);

protected:
    float visibleScale = 1;
    virtual Vector2 SmallestSize() const { return {1, 1}; }  // in its own units; with less room, it shrinks
    virtual void ShowCompleted();
    virtual void HideCompleted();

private:
    void Animate(bool show, bool instant);
};

// A page that opens from the worlds page, with a back button.
class MainMenuSubPage : public MainMenuPage {
public:
    void HardwareBackButtonPressed() override;

protected:
    Vector2 SmallestSize() const override { return {1700, 1000}; }
    void ShowCompleted() override;
};
