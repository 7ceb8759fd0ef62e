// A screen that pops up: it waits a frame, grows to its size, and shrinks away again when it hides; or it fades.
#pragma once
#include "client/ui/framework/BaseMenuUI.h"

class PopupMenuUI : public BaseMenuUI {
public:
    void SetupMenu(int width, int height) override;  // takes the size that suits the screen
    void DoVisualRefresh() override;                 // starts small, in the middle
    bool DoesMenuNeedBlackVeil() const override { return true; }
    int GetBlackVeilLayer() const override { return blackVeilLayer; }
    void HardwareBackButtonPressed() override {  // also called for a tap beside the screen
        Press([this] { Close(); });
    }
    void LateUpdate() override;
    Routine DoShowAnimation(bool doInstant) override;
    Routine DoHideAnimation(bool doInstant) override;

protected:
    float visibleScale = 1;
    // Set for each showing. A button's handler may already fill the popup for the next one, but the veil that was shown
    // has to be the one that is hidden.
    int blackVeilLayer = 0;
    bool honoursInstant = false;  // most screens animate even when asked not to
    bool fades = false;           // it has its full size from the start
    bool fadesAlong = false;      // while it grows and shrinks: for screens that swap with the options menu

    virtual float ScaleForScreen() const { return globalScaleFactor(); }
    float FittingScale() const;  // the scale when it is shown
    virtual void OnWindowResized();
    virtual void ShowCompleted() { tweenState = MenuTweenState::Visible; }
    virtual void HideCompleted();
    void Animate(bool show, bool instant);
    int LayerAboveOthers() const;  // for a veil over those of open screens
    // Shows or hides the buttons of PopupFrame. A single one takes the middle.
    void OfferButtons(bool positive, bool negative = true) const;
    void ShowIfAny(std::string_view label, const std::string& text);  // an empty text takes no room

private:
    Tween fadingAlong;
    void Fit();
    Vector2 fittedSize;
};
