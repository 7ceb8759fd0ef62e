// The layout word "whole-screen": a piece that covers the screen and is drawn, like all screens, for one 1,536 pixels
// high. It scales itself, also when the window's size changes.
#include "client/ui/framework/ScreenScale.h"
#include "engine/device/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"

namespace {
class WholeScreen : public Component {
public:
    void Awake() override {
        node->rectangle->SetAnchor({0.5f, 0.5f});
        if (Canvas* canvas = node->GetComponentInParent<Canvas>())
            canvas->resized.Add(this, [this](Vector2 screen) { Fit(screen); });
        Fit(Window::Size());
    }

private:
    void Fit(Vector2 screen) {
        const float scale = ScreenScale::globalScaleFactorForMenus();
        node->SetLocalScale({scale, scale});
        node->rectangle->SetSize(screen / scale);
    }
};
const LayoutWord ENTRY{"whole-screen", [](Node& piece, const Words&) { piece.AddComponent<WholeScreen>(); }};
}  // namespace
