// The camera in a world: it follows the avatar smoothly, stays inside the world's edges, and zooms in whole multiples
// of the art's pixels, so that every phone shows about the same number of tiles.
#pragma once
#include "base/Vectors.h"
#include "engine/scene/Component.h"
#include "model/player/PlayerEnums.h"

class Node;
class PixelPerfectCamera;

class BrindleCamera : public Component {
public:
    Ref<Node> targetTransform;  // the local avatar
    Vector2 wantedOffset;       // from the avatar
    float lerpRate = 20;        // how fast it follows, per second
    float zoomValue = 0;        // from 0, farthest, to 1, nearest

    void Awake() override;
    void Start() override;
    void FixedStep() override;

    // --- Zooming by the player, which the server remembers
    void ChangeZoomLevel();            // the button: one step further away, and from the last one to the nearest
    void ChangeZoomLevel(int zoom);    // the slider
    void SetZoomValueTo(float value);  // a remembered value, which the server isn't told
    int GetPixelPerfectZoomLevel() const;
    int GetMaxZoom() const { return maxZoom; }
    int GetMinZoom() const { return minZoom; }
    CameraZoomLevel GetZoomLevel() const;
    // The zoom at which about this many tiles fit across the screen, or from bottom to top.
    int GetWantedZoomLevel(int blockCount) const;
    int GetWantedBackgroundZoomLevel(int blockCount) const;

    // --- Moving
    void ForceUpdatePosition(bool settle);  // to the avatar at once; `settle` also ends the smooth following
    void InitCameraParallax();              // once the world's background exists
    void SetCameraOffsetsX();               // looks ahead in races
    void SetCameraOffsetY(float open, float min, float max);  // makes room for the inventory drawer
    void SetBackgroundCameraOrthographicSize();
    void SetCameraBlackBordersOffset();
    void ResetCameraBlackBordersOffset();

private:
    void FitToScreen();  // the range of zooms, and the backdrop's zoom
    void UpdateCameraPosition();
    void Remember();
    void MoveBackground();
    Vector2 CheckCameraBounds(Vector2 place) const;
    void SetZoom(int zoom);
    void ShowZoom();    // what follows every change of the zoom
    void ZoomHelper();  // and what follows one that the player made
    int ZoomOf(float value) const;

    Ref<PixelPerfectCamera> pixelPerfectCamera;
    Vector2 screen;  // the size that the zooms were chosen for
    Vector2 myOldPosition, targetOldPosition;
    int maxZoom = 10, defaultZoom = 5, minZoom = 1;
    float chosenZoomValue = 0;  // kept for when the window is resized
    float yOffsetLerp = 0, blackBordersLeftOffset = 0, blackBordersRightOffset = 0;
    float originalBackgroundCameraOrthographicSize = 0;
    bool movesBackground = false;
};
