// Shows one picture at its node.
#pragma once
#include "engine/draw/Drawable.h"

class SpriteRenderer : public Drawable {
public:
    const Sprite* sprite = nullptr;
    Color color;
    ColorShift shift;
    Blend blend = Blend::Alpha;
    int sortingLayer = 0, sortingOrder = 0;
    bool flipX = false, flipY = false;

    void Draw(DrawList& list, const Camera& camera) override;
};
