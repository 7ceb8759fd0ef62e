// Some worlds end before their grid does: races and towers have a frame that hides the rest.
#pragma once
#include "engine/draw/Drawable.h"

class World;

class WorldFrame : public Drawable {
public:
    void Surround(const World& world);  // most layouts have no frame

    void Draw(DrawList& list, const Camera& camera) override;

private:
    Rect inside;  // without a width there is no frame
    Color color;
    int layer = 0;
};
