#include "client/view/OpenSky.h"

#include "client/session/ControllerHelper.h"
#include "client/view/TileAreas.h"
#include "client/view/TileView.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "model/world/PositionConversions.h"

namespace {
// In fractions of the screen, which both cameras fill.
void FindParts(const Rect& seen, const TileView& tiles, std::vector<Rect>& parts) {
    const auto tileAt = [](float place) { return int(std::floor(place / tileSize + 0.5f)); };
    const Vector2i from{tileAt(seen.x), tileAt(seen.y)}, to{tileAt(seen.Right()) + 1, tileAt(seen.Top()) + 1};
    const auto isOpen = [&](int x, int y) {
        for (int i = 0; i < 9; i++)
            if (!tiles.HidesWhatLiesBehind({x + i % 3 - 1, y + i / 3 - 1})) return true;
        return false;
    };
    parts.clear();
    ForEachRectangle(from, to, isOpen, [&](Vector2i first, Vector2i end) {
        const auto share = [](int tile, float start, float length) {
            return std::clamp(((float(tile) - 0.5f) * tileSize - start) / length, 0.0f, 1.0f);
        };
        const float left = share(first.x, seen.x, seen.width), bottom = share(first.y, seen.y, seen.height);
        parts.push_back(
            {left, bottom, share(end.x, seen.x, seen.width) - left, share(end.y, seen.y, seen.height) - bottom});
    });
}
}  // namespace

const std::vector<Rect>& OpenSky::PartsOf(const Camera& camera) {
    static std::vector<Rect> shares, parts;
    static std::int64_t frame = -1;
    const Rect seen = camera.Visible();
    parts.assign(1, seen);
    if (&camera != ControllerHelper::backgroundCamera || !ControllerHelper::mainCamera || !ControllerHelper::tileView ||
        !ControllerHelper::tileView->IsActiveAndEnabled())
        return parts;
    if (std::exchange(frame, Clock::frameCount) != Clock::frameCount)
        FindParts(ControllerHelper::mainCamera->Visible(), *ControllerHelper::tileView, shares);
    parts.clear();
    for (const Rect& each : shares)
        parts.push_back({seen.x + each.x * seen.width, seen.y + each.y * seen.height, each.width * seen.width,
                         each.height * seen.height});
    return parts;
}
