#include "client/view/PixelPerfectCamera.h"

#include "base/Numbers.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"

Vector2 PixelPerfect::FitToGrid(Vector2 place, float gridSize) {
    const float grid = gridSize <= 0 ? worldPixelSize : gridSize;
    return {RoundHalfToEven(place.x / grid) * grid, RoundHalfToEven(place.y / grid) * grid};
}

void PixelPerfectCamera::Awake() {
    camera = node->GetComponent<Camera>();
    if (!camera) return;
    camera->beforePicture.Add(this, [this] {
        if (!IsActiveAndEnabled()) return;
        CalculatePixelPerfectPosition();
        node->SetPosition({pixelPerfectPosition, node->Position().z});
    });
    camera->afterPicture.Add(this, [this] {
        if (IsActiveAndEnabled()) node->SetPosition({regularPosition, node->Position().z});
    });
}

void PixelPerfectCamera::LateUpdate() { CalculatePixelPerfectSize(); }

void PixelPerfectCamera::CalculatePixelPerfectSize() {
    if (camera) camera->orthographicSize = Window::Size().y * 0.5f * PixelPerfect::worldPixelSize / float(cameraZoom);
}

void PixelPerfectCamera::CalculatePixelPerfectPosition() {
    regularPosition = node->Position().XY();
    // With steps of whole art pixels, a running avatar would tremble on the screen.
    const float screenPixel = PixelPerfect::worldPixelSize / float(cameraZoom);
    const Vector2 toCorner = Vector2{-Window::Size().x, Window::Size().y} * (0.5f * screenPixel);  // the upper left one
    const Vector2 corner = regularPosition + toCorner;
    Vector2 fixed = PixelPerfect::FitToGrid(corner, screenPixel);

    const WorldController* world = ControllerHelper::worldController;
    const bool isAirborne = world && world->player && !world->player->IsGrounded();
    if (cameraZoom != lastZoom || isAirborne)
        ResetBrindle();
    else if (IsTrembling(int(RoundHalfToEven(corner.y / PixelPerfect::worldPixelSize))))
        fixed.y = lastCornerY;
    lastZoom = cameraZoom;
    lastCornerY = fixed.y;
    pixelPerfectPosition = fixed - toCorner;
}

void PixelPerfectCamera::ResetBrindle() {
    trembles = tremblingRows[0] = tremblingRows[1] = 0;
    firstRowIsNext = true;
}

// After a few changes between the same two rows the picture stays where it is.
bool PixelPerfectCamera::IsTrembling(int row) {
    if (trembles >= 3 && (row == tremblingRows[0] || row == tremblingRows[1])) return true;
    if (row == lastRow) return false;
    lastRow = row;
    int& next = tremblingRows[firstRowIsNext ? 0 : 1];
    if (row == next) return false;
    next = row;
    trembles++;
    firstRowIsNext = !firstRowIsNext;
    return false;
}
