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
    const int height = int(Window::Size().y);
    if (pixelZoomMode == PixelPerfectZoomMode::ConstantZoom) targetPixelHeight = height / std::max(1, cameraZoom);
    CalculateZoomForClosestResolution();
    const float factor = pixelatedPostProcessing ? 1 : 1 / float(cameraZoom);
    if (camera) camera->orthographicSize = factor * float(height) * 0.5f * PixelPerfect::worldPixelSize;
}

void PixelPerfectCamera::CalculateZoomForClosestResolution() {
    const int height = int(Window::Size().y);
    heightError = std::numeric_limits<int>::max();
    cameraZoom = 1;
    for (int zoom = 1; zoom <= height; zoom++) {
        const int error = std::abs(targetPixelHeight * zoom - height);
        if (error >= heightError) break;  // from the best one on it only grows
        heightError = error;
        cameraZoom = zoom;
    }
}

Vector2 PixelPerfectCamera::VectorToOrigin() const {
    const Vector2 screen = Window::Size();
    return (Vector2{1 - screen.x, screen.y - 1} + subpixelOffset) *
           (0.5f * PixelPerfect::worldPixelSize / float(cameraZoom));
}

void PixelPerfectCamera::CalculatePixelPerfectPosition() {
    regularPosition = node->Position().XY();
    const Vector2 toOrigin = VectorToOrigin(), origin = regularPosition + toOrigin;
    const float grid = fitType == PixelPerfectFitType::Smooth ? PixelPerfect::worldPixelSize / float(cameraZoom)
                                                              : PixelPerfect::worldPixelSize;
    Vector2 fixed = PixelPerfect::FitToGrid(origin, grid);

    const WorldController* world = ControllerHelper::worldController;
    const bool isAirborne = world && world->player && !world->player->IsGrounded();
    if (cameraZoom != lastZoom || isAirborne)
        ResetBrindle();
    else if (IsTrembling(int(RoundHalfToEven(origin.y / PixelPerfect::worldPixelSize))))
        fixed.y = lastOriginY;
    lastZoom = cameraZoom;
    lastOriginY = fixed.y;
    pixelPerfectPosition = fixed - toOrigin;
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
