// At the edges of a world the camera stops, and the avatar walks on behind the display's buttons. A group of buttons
// turns pale as long as one of them covers the avatar.
#include "client/avatar/LocalAvatar.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "model/world/PositionConversions.h"

namespace {
constexpr float pale = 0.4f, fadeSeconds = 0.2f;

Rect OnScreen(const Player& avatar, const Camera& eye) {
    const Vector2 feet = avatar.node->Position().XY();
    const Vector2 low = eye.SceneToScreen(feet - Vector2{tileSize / 2, 0}),
                  high = eye.SceneToScreen(feet + Vector2{tileSize / 2, tileSize});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool Covers(const Node& group, const Rect& place) {
    return std::ranges::any_of(group.Children(), [&](const auto& piece) {
        return piece->IsActive() && piece->rectangle && piece->rectangle->OnScreen().Overlaps(place);
    });
}

class PaleButtons : public Component {
    void LateUpdate() override {
        const GameplayUI* display = ControllerHelper::gameplayUI;
        const Player* avatar = LocalAvatar();
        const Camera* eye = ControllerHelper::mainCamera;
        if (!display || !avatar || !eye) return;
        const Rect place = OnScreen(*avatar, *eye);
        const float step = Clock::unscaledDeltaTime / fadeSeconds;
        for (const Ref<Rectangle>& group : {display->leftRectTransform, display->rightRectTransform,
                                            display->moveRectTransform, display->actionRectTransform})
            group->alpha =
                Covers(*group->node, place) ? std::max(pale, group->alpha - step) : std::min(1.0f, group->alpha + step);
    }
};
const WorldScreensListener ENTRY{
    [] { CreatePiece("PaleButtons", RootUI::GetParentForMenus())->AddComponent<PaleButtons>(); }, nullptr};
}  // namespace
