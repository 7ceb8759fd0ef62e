#include "client/ui/framework/PopupMenuUI.h"

#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/popups/ShowOverUI.h"
#include "engine/device/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layouts.h"

void PopupMenuUI::SetupMenu(int, int) {
    visibleScale = ScaleForScreen();
    node->SetLocalScale({globalHiddenScale, globalHiddenScale});
    if (Canvas* canvas = node->GetComponentInParent<Canvas>())
        canvas->resized.Add(this, [this](Vector2) { OnWindowResized(); });
}

void PopupMenuUI::OnWindowResized() {
    visibleScale = ScaleForScreen();
    if (tweenState == MenuTweenState::Visible) Fit();
}

// The contents may have grown since the popup opened, even in this frame.
void PopupMenuUI::LateUpdate() {
    if (tweenState != MenuTweenState::Visible) return;
    if (const SizeFitter* fitter = node->rectangle->fitter; fitter && fitter->IsEnabled()) fitter->Fit();
    if (node->rectangle->Size() != fittedSize) Fit();
}

void PopupMenuUI::Fit() {
    const float scale = FittingScale();
    node->SetLocalScale({scale, scale});
    fittedSize = node->rectangle->Size();
}

// In a narrow window, or with a very long text, the frame is smaller than usual rather than cut off.
float PopupMenuUI::FittingScale() const {
    if (!node->rectangle->widget) return visibleScale;
    ForceLayout(node->rectangle);
    constexpr Vector2 overhang{100, 120};  // of headers and close buttons
    const Vector2 screen = Window::Size(), size = node->rectangle->Size() + overhang;
    return std::min({visibleScale, screen.x / size.x, screen.y / size.y});
}

int PopupMenuUI::LayerAboveOthers() const {
    const RootUI* root = ControllerHelper::rootUI;
    int layer = 0;
    while (root && layer + 1 < RootUI::blackVeilLayerCount && root->IsVeilLayerUsed(layer)) layer++;
    return layer;
}

void PopupMenuUI::ShowIfAny(std::string_view label, const std::string& text) {
    SetLabel(label, text)->node->SetActive(!text.empty());
}

void PopupMenuUI::OfferButtons(bool positive, bool negative) const {
    const auto show = [&](std::string_view name, bool isShown, bool isAlone, float side) {
        Rectangle& button = *FindGameObject(name)->rectangle;
        button.node->SetActive(isShown);
        button.SetPivot({isAlone ? 0.5f : 0.5f - side / 2, 0});
        button.SetAnchoredPosition({isAlone ? 0 : 20 * side, button.AnchoredPosition().y});
    };
    show("PositiveButton", positive, !negative, 1);
    show("NegativeButton", negative, !positive, -1);
}

void PopupMenuUI::DoVisualRefresh() {
    node->SetLocalScale({globalHiddenScale, globalHiddenScale});
    node->SetLocalPosition({});
}

Routine PopupMenuUI::DoShowAnimation(bool doInstant) {
    co_await Wait::EndOfFrame();  // by then, forms have the height of their rows
    Animate(true, doInstant);
}
Routine PopupMenuUI::DoHideAnimation(bool doInstant) {
    ShowOverUI::Hide();  // the item that it names disappears, too
    co_await Wait::NextFrame();
    Animate(false, doInstant);
}

void PopupMenuUI::Animate(bool show, bool instant) {
    const float scale = show || fades ? FittingScale() : globalHiddenScale, alpha = show || !fades ? 1.0f : 0.0f;
    const auto end = [this, show] { show ? ShowCompleted() : HideCompleted(); };
    if (instant && honoursInstant) {
        if (menuTween.IsRunning()) return menuTween.FinishNow();
        node->SetLocalScale({scale, scale});
        node->rectangle->alpha = alpha;
        return end();
    }
    tweenState = MenuTweenState::Tweening;
    fittedSize = {};  // the contents may grow on the way
    if (fades) {
        node->SetLocalScale({scale, scale});
        if (show) node->rectangle->alpha = 0;
        menuTween = Tweens::Alpha(node->rectangle, alpha, defaultScaleSpeed).With(Ease::Linear).WhenDone(this, end);
        return;
    }
    if (fadesAlong) {
        fadingAlong.Drop();
        node->rectangle->alpha = show ? 0.0f : 1.0f;
        fadingAlong = Tweens::Alpha(node->rectangle, show ? 1.0f : 0.0f, defaultScaleSpeed);
    }
    // In both directions it changes fastest while it is small.
    menuTween = Tweens::Scale(node, {scale, scale}, defaultScaleSpeed)
                    .With(show ? Ease::BackOut : Ease::QuartIn)
                    .WhenDone(this, end);
}

void PopupMenuUI::HideCompleted() {
    tweenState = MenuTweenState::Hidden;
    node->SetActive(false);
}
