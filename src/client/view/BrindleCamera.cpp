#include "client/view/BrindleCamera.h"

#include "base/Numbers.h"
#include "client/avatar/Player.h"
#include "client/session/ControllerFinder.h"
#include "client/ui/framework/FloatingUIElementUtility.h"
#include "client/ui/framework/RootUI.h"
#include "client/ui/hud/GameplayUI.h"
#include "client/ui/inventory/InventoryControl.h"
#include "client/view/BackgroundController.h"
#include "client/view/NotchBlackBorders.h"
#include "client/view/PixelPerfectCamera.h"
#include "client/world/FindWorld.h"
#include "client/world/WorldController.h"
#include "engine/device/Window.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Following.h"
#include "engine/scene/Node.h"
#include "model/config/Device.h"
#include "model/config/Geometry.h"
#include "model/config/Process.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/requests/SettingsRequests.h"
#include "model/world/World.h"

namespace {
const ControllerFinder ENTRY{"BrindleCamera", ControllerHelper::brindleCamera};
const ControllerFinder eyeFinder{"MainCamera", ControllerHelper::mainCamera};
const ControllerFinder backdropFinder{"BackgroundCamera", ControllerHelper::backgroundCamera};

constexpr int blockPixels = 32;  // of the art, per tile
constexpr int maxZoomBlockCount = 8, minZoomBlockCount = 32, backgroundZoomBlockCount = 12;
using PixelPerfect::worldPixelSize;

// The lowest zoom at which the number of tiles along `length` pixels is closer to the wanted one than at the next.
int ZoomFor(int length, int blockCount) {
    const auto distance = [&](int zoom) { return std::abs(blockCount - length / (zoom * blockPixels)); };
    if (length < blockPixels) return 1;
    int zoom = 1;
    while (distance(zoom + 1) <= distance(zoom)) zoom++;
    return zoom;
}
}  // namespace

void BrindleCamera::Awake() { pixelPerfectCamera = node->GetComponentInChildren<PixelPerfectCamera>(true); }

void BrindleCamera::Start() {
    myOldPosition = node->Position().XY();
    FitToScreen();
    SetZoom(defaultZoom);
    zoomValue = chosenZoomValue = ConfigData::defaultCameraZoomPercentage;
    if (pixelPerfectCamera) pixelPerfectCamera->CalculatePixelPerfectSize();
    SetBackgroundCameraOrthographicSize();
}

void BrindleCamera::FitToScreen() {
    screen = Window::Size();
    maxZoom = GetWantedZoomLevel(maxZoomBlockCount);
    minZoom = GetWantedZoomLevel(minZoomBlockCount);
    const float between = float(minZoomBlockCount - maxZoomBlockCount) * ConfigData::defaultCameraZoomPercentage;
    defaultZoom = GetWantedZoomLevel(maxZoomBlockCount + int(between));
    // The backdrop keeps its size at every zoom.
    const int zoom = GetWantedBackgroundZoomLevel(backgroundZoomBlockCount);
    originalBackgroundCameraOrthographicSize = screen.y * 0.5f * worldPixelSize / float(zoom);
}

// --- Zooming
int BrindleCamera::GetWantedZoomLevel(int blockCount) const { return ZoomFor(int(Window::Size().x), blockCount); }
int BrindleCamera::GetWantedBackgroundZoomLevel(int blockCount) const {
    return ZoomFor(int(Window::Size().y), blockCount);
}
int BrindleCamera::GetPixelPerfectZoomLevel() const { return pixelPerfectCamera ? pixelPerfectCamera->cameraZoom : 1; }

CameraZoomLevel BrindleCamera::GetZoomLevel() const {
    return CameraZoomLevel(std::clamp(int(zoomValue * 4), 0, int(CameraZoomLevel::Near)));
}

int BrindleCamera::ZoomOf(float value) const {
    if (std::isnan(value)) return defaultZoom;  // the value comes from the server
    return int(RoundHalfToEven(float(minZoom) + float(maxZoom - minZoom) * std::clamp(value, 0.0f, 1.0f)));
}

void BrindleCamera::SetZoom(int zoom) {
    if (pixelPerfectCamera) pixelPerfectCamera->cameraZoom = zoom;
    const int range = maxZoom - minZoom;
    zoomValue = range > 0 ? std::clamp(float(zoom - minZoom) / float(range), 0.0f, 1.0f) : 1;
}

void BrindleCamera::ChangeZoomLevel() {
    SetZoom(GetPixelPerfectZoomLevel() > minZoom ? GetPixelPerfectZoomLevel() - 1 : maxZoom);
    ZoomHelper();
}
void BrindleCamera::ChangeZoomLevel(int zoom) {
    if (zoom >= minZoom && zoom <= maxZoom) SetZoom(zoom);
    ZoomHelper();
}
void BrindleCamera::SetZoomValueTo(float value) {
    chosenZoomValue = value;
    if (!pixelPerfectCamera) return;
    SetZoom(ZoomOf(value));
    ShowZoom();
}

void BrindleCamera::ZoomHelper() {
    if (!pixelPerfectCamera) return;
    chosenZoomValue = zoomValue;
    if (PlayerData* record = StaticPlayer::playerData) {
        record->cameraZoomLevel = GetZoomLevel();
        record->cameraZoomValue = zoomValue;
    }
    OutgoingMessages::SendChangeCameraZoomLevelMessage(GetZoomLevel());
    OutgoingMessages::SendChangeCameraZoomValueMessage(zoomValue);
    SetCameraOffsetsX();
    ShowZoom();
    if (const GameplayUI* display = ControllerHelper::gameplayUI)
        if (InventoryControl* drawer = display->GetInventoryControl()) drawer->UpdateCameraOffsetBasedOnPosition();
    ForceUpdatePosition(true);
}

void BrindleCamera::ShowZoom() {
    pixelPerfectCamera->CalculatePixelPerfectSize();
    SetBackgroundCameraOrthographicSize();
    SetCameraBlackBordersOffset();
    FloatingUIElementUtility::SetTextZoomScale(float(minZoom), float(defaultZoom), float(maxZoom),
                                               float(GetPixelPerfectZoomLevel()));
}

void BrindleCamera::SetBackgroundCameraOrthographicSize() {
    Camera* backdrop = ControllerHelper::backgroundCamera;
    const World* world = FindWorld();
    if (!backdrop || originalBackgroundCameraOrthographicSize <= 0) return;
    const bool followsZoom = world && world->worldLayoutType == WorldLayoutType::HalloweenTower;
    const Camera* own = pixelPerfectCamera ? pixelPerfectCamera->GetComponent<Camera>() : nullptr;
    backdrop->orthographicSize = followsZoom && own ? own->orthographicSize : originalBackgroundCameraOrthographicSize;
}

// --- Moving
void BrindleCamera::FixedStep() {
    if (Window::Size() != screen) {  // windows on a desktop can be resized
        FitToScreen();
        SetZoomValueTo(chosenZoomValue);
    }
    if (targetTransform) UpdateCameraPosition();
    MoveBackground();
    Remember();
}

void BrindleCamera::UpdateCameraPosition() {
    const Vector2 wanted =
        SuperSmoothLerp(myOldPosition, targetOldPosition, targetTransform->Position().XY() + wantedOffset,
                        Clock::fixedDeltaTime * lerpRate);
    node->SetPosition({CheckCameraBounds(wanted), node->Position().z});
}

void BrindleCamera::MoveBackground() {
    const Vector2 way = node->Position().XY() - myOldPosition;
    if (movesBackground && ControllerHelper::backgroundController && way.SquaredLength() > 1e-12f)
        ControllerHelper::backgroundController->MoveParallax(way);
}

void BrindleCamera::Remember() {
    myOldPosition = node->Position().XY();
    if (targetTransform) targetOldPosition = targetTransform->Position().XY();
}

void BrindleCamera::ForceUpdatePosition(bool settle) {
    if (targetTransform)
        node->SetPosition({CheckCameraBounds(targetTransform->Position().XY() + wantedOffset), node->Position().z});
    MoveBackground();
    Remember();
    if (pixelPerfectCamera) {
        pixelPerfectCamera->CalculatePixelPerfectPosition();
        pixelPerfectCamera->ResetBrindle();
    }
    constexpr float still = 0.001f;
    for (int i = 0; settle && targetTransform && i < 20; i++) {
        UpdateCameraPosition();
        MoveBackground();
        const Vector2 way = node->Position().XY() - myOldPosition;
        Remember();
        settle = std::abs(way.x) >= still || std::abs(way.y) >= still;
    }
}

// The view ends with the world, slightly inside its last tiles. If the world is smaller than the view, its left and
// lower edges count.
Vector2 BrindleCamera::CheckCameraBounds(Vector2 place) const {
    const World* world = FindWorld();
    if (!world || world->worldLayoutType == WorldLayoutType::JetRace ||
        world->worldLayoutType == WorldLayoutType::HomeWorld)
        return place;
    const int zoom = GetPixelPerfectZoomLevel();
    const float halfWidth = Window::Size().x * 0.5f / float(zoom) * worldPixelSize;
    const float halfHeight = float(int(Window::Size().y) / 2 / zoom) * worldPixelSize;
    const float floor = halfHeight - 0.305f;
    if (world->worldLayoutType == WorldLayoutType::HalloweenTower) return {place.x, std::max(place.y, floor)};

    const float left = halfWidth - 0.15f - blackBordersLeftOffset;
    const float right = ConfigData::tileSizeX * float(world->worldSizeX) - halfWidth - 0.17f + blackBordersRightOffset;
    const float top = ConfigData::tileSizeY * float(world->worldSizeY) - halfHeight - 0.32f;
    return {place.x < left ? left : std::min(place.x, std::max(left, right)),
            place.y < floor ? floor : std::min(place.y, std::max(floor, top))};
}

void BrindleCamera::InitCameraParallax() {
    movesBackground = true;
    SetCameraOffsetsX();
}

void BrindleCamera::SetCameraOffsetsX() {
    constexpr float share = 0.33f;  // of the view's width, ahead of the avatar
    const World* world = FindWorld();
    if (world && world->worldLayoutType == WorldLayoutType::JetRace)
        wantedOffset.x = share * worldPixelSize * float(int(Window::Size().x) / GetPixelPerfectZoomLevel());
}

void BrindleCamera::SetCameraOffsetY(float open, float min, float max) {
    if (open == 0) return;
    yOffsetLerp = std::max(0.25f, open);
    const float scale = Window::Size().y / 768 * 3 / float(GetPixelPerfectZoomLevel());
    wantedOffset.y = scale * (min + (max - min) * yOffsetLerp);
}

void BrindleCamera::ResetCameraBlackBordersOffset() { blackBordersLeftOffset = blackBordersRightOffset = 0; }

// Black bars next to a notch cover the screen's edges, so the view may extend beyond the world by their width.
void BrindleCamera::SetCameraBlackBordersOffset() {
    ResetCameraBlackBordersOffset();
    const RootUI* root = ControllerHelper::rootUI;
    const NotchBlackBorders* bars = root ? root->GetNotchBlackBorders() : nullptr;
    if (!bars || !ConfigData::useNotchBlackBorders || !ConfigData::useGameplayUIOffset) return;
    const float unitsToPixel = worldPixelSize / float(GetPixelPerfectZoomLevel());
    blackBordersLeftOffset = bars->GetLeftWidth() * unitsToPixel;
    blackBordersRightOffset = bars->GetRightWidth() * unitsToPixel;
}
