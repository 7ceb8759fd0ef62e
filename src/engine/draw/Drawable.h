// A component that can be seen. Visible, enabled and active are three separate switches.
#pragma once
#include "engine/draw/DrawList.h"
#include "engine/scene/Component.h"

class Camera;

class Drawable : public Component {
public:
    Drawable();
    Drawable(const Drawable& other);
    ~Drawable() override;

    bool visible = true;
    // Called for each camera that shows the node's layer.
    virtual void Draw(DrawList& list, const Camera& camera) = 0;

    // In the order of creation, so that drawables at the same depth never swap places.
    static const std::vector<Drawable*>& All();

private:
    std::size_t place;  // in that list
};
