// A line between two points of the scene, covered with a picture that may move along it: wires, beams, fishing lines.
#pragma once
#include "engine/draw/Drawable.h"

class LineRenderer : public Drawable {
public:
    Vector2 from, to;
    float width = 0.02f;
    const Sprite* sprite = nullptr;  // repeats; without one the line is plain
    float move = 0;                  // of the picture, as a fraction of its length
    Color color;
    int sortingLayer = 0, sortingOrder = 0;

    void Draw(DrawList& list, const Camera&) override {
        list.AddLine(from, to, width, sprite, move, {sortingLayer, sortingOrder}, color);
    }
};
