// Shows the scene around its node. Cameras draw over each other by depth, lowest first.
#pragma once
#include "base/Signal.h"
#include "base/Vectors.h"
#include "engine/scene/Component.h"

class Camera : public Component {
public:
    Camera();
    Camera(const Camera&) = delete;
    ~Camera() override;

    float orthographicSize = 5;  // half of the height that it shows, in scene units
    int depth = 0;
    std::uint32_t layers = ~0u;  // the node layers that it shows, one bit each
    bool clear = true;
    Color background = Color::black;

    Vector2 pictureSize;  // in pixels; 0: the window's size

    Signal<> beforePicture, afterPicture;

    Vector2 HalfSize() const;
    Rect Visible() const;                        // the part of the scene that it shows
    Vector2 ScreenToScene(Vector2 pixel) const;  // pixels from the lower left corner
    Vector2 SceneToScreen(Vector2 point) const;
    Vector2 PictureSize() const;

    static Camera* Main();  // the first active one tagged "MainCamera"
    static void DrawAll();  // for every active camera
    void DrawNow();
};
