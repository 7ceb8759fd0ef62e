// Where things that float over the world are on the screen, and how large their texts are at the camera's zoom.
#pragma once
#include "base/Signal.h"
#include "base/Vectors.h"

enum class FloatTextTypes : std::int32_t {
    Default,
    Trees,
    SpeechBubbles,
    Buttons,
    PlayerName,
    ShowOver,
    FishStrikes,
    AIEnemySpawnEffectAnimation
};

namespace FloatingUIElementUtility {
inline constexpr Vector2 defaultOffset{0, 0.24f};  // three quarters of a tile

// Converts a point of the world to the coordinates of the screens' parent, whose origin is its middle.
Vector2 GetFloatingUILocalPos(Vector2 realWorldPosition);  // lifted by the default offset
Vector2 GetFloatingUILocalPos(Vector2 realWorldPosition, Vector2 customOffset);

float GetTextZoomScale(FloatTextTypes type);
void SetTextZoomScale(float furthestZoom, float normalZoom, float nearestZoom, float currentZoom);  // by the camera
inline Signal<> zoomLevelChanged;
void ClearZoomLevelChangedEvents();
}  // namespace FloatingUIElementUtility
