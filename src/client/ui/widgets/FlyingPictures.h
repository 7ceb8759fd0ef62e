// The base of pictures that fly over a screen: plain values instead of nodes, as there may be hundreds.
#pragma once
#include "engine/ui/Widget.h"

struct Sprite;

class FlyingPictures : public Widget {
public:
    Vector2 PreferredSize(float) const override { return {}; }

protected:
    void DrawPicture(DrawList& list, const Paint& paint, const Sprite& picture, Vector2 center, float scale,
                     float degrees) const;
};
