// The layout word "whole-screen": a piece that covers the screen and is drawn, like all screens, for one 1,536 pixels
// high. It adapts its scale when the window's size changes; in a narrow window it shrinks until its width fits.
// "whole-screen beside-notch" keeps clear of a phone's notch.
#include <algorithm>

#include "client/ui/framework/ScreenScale.h"
#include "client/ui/mainmenu/DisplayMetricsUtil.h"
#include "engine/device/Window.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutFile.h"

namespace {
class WholeScreen : public Component {
public:
    void Begin(bool besideNotch) {
        isBesideNotch = besideNotch;
        node->rectangle->SetAnchor({0.5f, 0.5f});
        if (Canvas* canvas = node->GetComponentInParent<Canvas>())
            canvas->resized.Add(this, [this](Vector2 screen) { Fit(screen); });
        Fit(Window::Size());
    }

private:
    void Fit(Vector2 screen) {
        if (isBesideNotch) screen.x -= 2 * DisplayMetricsUtil::NotchWidth();
        constexpr float narrowest = 2048;  // on a tablet
        const float scale = std::min(ScreenScale::globalScaleFactorForMenus(), screen.x / narrowest);
        node->SetLocalScale({scale, scale});
        node->rectangle->SetSize(screen / scale);
    }
    bool isBesideNotch = false;
};
const LayoutWord ENTRY{"whole-screen", [](Node& piece, const Words& words) {
                           piece.AddComponent<WholeScreen>()->Begin(words.Has("beside-notch"));
                       }};
}  // namespace
