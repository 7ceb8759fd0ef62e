#include "client/ui/framework/FloatingUIElementUtility.h"

#include "client/ui/framework/ScreenScale.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"

namespace {
struct Factors {
    float nearest, normal, furthest;
};
constexpr Factors floatTextFactors[] = {
    {1.25f, 1, 0.75f},      // Default
    {1.35f, 1.25f, 0.95f},  // Trees
    {1.25f, 1, 0.75f},      // SpeechBubbles
    {1.25f, 1, 0.75f},      // Buttons
    {1.25f, 1, 0.75f},      // PlayerName
    {1.25f, 1, 0.75f},      // ShowOver
    {1.5f, 1, 0.5f},        // FishStrikes
    {1.5f, 1.25f, 1},       // AIEnemySpawnEffectAnimation
};

struct Zoom {
    float furthest = 0, normal = 0, nearest = 0, current = 1;
} zoom;

Vector2 FromMiddle(Vector2 point, Vector2 offset) {
    const Camera* camera = Camera::Main();
    return camera ? camera->SceneToScreen(point + offset) - Window::Size() / 2 : Vector2{};
}
}  // namespace

Vector2 FloatingUIElementUtility::GetFloatingUILocalPos(Vector2 point) {
    return GetFloatingUILocalPos(point, defaultOffset);
}
Vector2 FloatingUIElementUtility::GetFloatingUILocalPos(Vector2 point, Vector2 offset) {
    return FromMiddle(point, {0, offset.y}) / ScreenScale::globalScaleFactorForFloatElements();
}

float FloatingUIElementUtility::GetTextZoomScale(FloatTextTypes type) {
    const Factors& row = floatTextFactors[std::size_t(type)];
    float factor = row.normal;
    // The normal factor applies until the camera has set its zooms, and where two of them are the same.
    if (zoom.current < zoom.normal && zoom.furthest != zoom.normal)
        factor += (zoom.normal - zoom.current) * (row.furthest - row.normal) / (zoom.normal - zoom.furthest);
    if (zoom.current > zoom.normal && zoom.nearest != zoom.normal)
        factor += (zoom.normal - zoom.current) * (row.nearest - row.normal) / (zoom.normal - zoom.nearest);
    return factor * ScreenScale::globalScaleFactorForFloatElements() * ScreenScale::dpiFactor();
}

void FloatingUIElementUtility::SetTextZoomScale(float furthest, float normal, float nearest, float current) {
    zoom = {furthest, normal, nearest, current};
    zoomLevelChanged.Call();
}
void FloatingUIElementUtility::ClearZoomLevelChangedEvents() { zoomLevelChanged.Clear(); }
