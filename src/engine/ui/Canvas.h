// The root of an interface: a rectangle as large as the screen, with a camera that draws everything below it on top of
// the world. One unit is one pixel.
#pragma once
#include "base/Signal.h"
#include "engine/draw/Drawable.h"
#include "engine/ui/Rectangle.h"

class Camera;

class Canvas : public Drawable {
public:
    static constexpr int layer = 31;          // the node layer that only interface cameras show
    static constexpr int cameraDepth = 1000;  // above every camera of the world; canvases add their own depth

    static Canvas* Create(const std::string& name, int depth = 0, Node* parent = nullptr);
    static const std::vector<Canvas*>& All();  // from the lowest to the highest

    Signal<Vector2> resized;  // after the window's size has changed

    // How many screen pixels one pixel of the interface's art takes up.
    static float ArtPixel();

    void Awake() override;
    void OnDestroy() override;
    void Draw(DrawList& list, const Camera& camera) override;

    static void LayOutAll();  // called by the engine, before the frame is drawn

private:
    void FitScreen();
    Ref<Camera> camera;
    int depth = 0;
};

// A node with a rectangle.
Node* CreatePiece(std::string name, Node* parent, Vector2 size = {100, 100});
