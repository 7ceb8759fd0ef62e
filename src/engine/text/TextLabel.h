// A text in the world, placed at its node.
#pragma once
#include "engine/draw/Drawable.h"
#include "engine/text/RichText.h"

class TextLabel : public Drawable {
public:
    RichText text;              // one of its units is one pixel of the world's art
    Vector2 box;                // in which it is aligned and wrapped; without a size it fits the text
    Vector2 pivot{0.5f, 0.5f};  // the point of the box that is at the node
    float pixelsPerUnit = 100;
    Color color;  // times the text's own colours
    int sortingLayer = 0, sortingOrder = 0;

    void SetText(std::string newText) { text.SetText(std::move(newText)); }
    Vector2 Size() const;  // of the box, in scene units

    void Draw(DrawList& list, const Camera& camera) override;
};
