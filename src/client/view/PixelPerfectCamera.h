// Keeps the world's pixel art crisp: one pixel of art covers a whole number of screen pixels, and the picture snaps to
// these, while the camera itself moves smoothly.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"

class Camera;

namespace PixelPerfect {
inline constexpr float pixelsPerUnit = 100, worldPixelSize = 1 / pixelsPerUnit;
// Rounded to multiples of the grid, halves to the even one.
Vector2 FitToGrid(Vector2 place, float gridSize = worldPixelSize);
}  // namespace PixelPerfect

class PixelPerfectCamera : public Component {
public:
    int cameraZoom = 1;  // screen pixels per pixel of the art

    void Awake() override;
    void LateUpdate() override;
    void CalculatePixelPerfectSize();
    void CalculatePixelPerfectPosition();
    void ResetBrindle();  // forgets the rows between which the view trembled
    Vector2 PixelPerfectPosition() const { return pixelPerfectPosition; }

private:
    bool IsTrembling(int row);

    Ref<Camera> camera;
    int lastZoom = 0;
    Vector2 pixelPerfectPosition, regularPosition;
    // While the avatar stands, a view that changes between the same two rows stays on one of them.
    int lastRow = 0, trembles = 0;
    int tremblingRows[2] = {0, 0};
    bool firstRowIsNext = true;
    float lastCornerY = 0;
};
