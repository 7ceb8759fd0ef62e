// A screen that pops up: it waits a frame, grows to its size, and shrinks away again when it hides; or it fades.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"

class PopupMenuUI : public BaseMenuUI {
public:
    void SetupMenu(int width, int height) override;  // takes the size that suits the screen
    void DoVisualRefresh() override;                 // starts small, in the middle
    bool DoesMenuNeedBlackVeil() const override { return true; }
    int GetBlackVeilLayer() const override { return blackVeilLayer; }
    void HardwareBackButtonPressed() override {  // and a tap beside it
        Press([this] { Close(); });
    }
    void Update() override;
    Routine DoShowAnimation(bool doInstant) override;
    Routine DoHideAnimation(bool doInstant) override;

protected:
    float visibleScale = 1;
    // Of this showing. An answer may fill the popup for the next one, and the veil that goes has to be the one that
    // came.
    int blackVeilLayer = 0;
    bool honoursInstant = false;  // most animate even when they are asked to be quick
    bool fades = false;           // it has its full size from the start
    bool fadesAlong = false;      // while it grows and shrinks: those that change places with the options menu

    virtual float ScaleForScreen() const { return globalScaleFactor(); }
    float FittingScale() const;  // the scale when it is shown
    virtual void OnWindowResized();
    virtual void ShowCompleted() { tweenState = MenuTweenState::Visible; }
    virtual void HideCompleted();
    void Animate(bool show, bool instant);
    int LayerAboveOthers() const;  // for its veil, over those of open screens
    // Those of PopupFrame. One that is alone stands in the middle.
    void OfferButtons(bool positive, bool negative = true) const;
    void ShowIfAny(std::string_view label, const std::string& text);  // without a text it takes no room

private:
    Tween fadingAlong;
    void Fit();
    Vector2 fittedSize;
};
