// What a rectangle shows: a picture, a text. A node has one at most. They are drawn in the order of the tree, later
// ones over earlier ones, children over their parent.
#pragma once
#include "engine/draw/DrawList.h"
#include "engine/ui/Rectangle.h"

struct Paint {  // what holds for everything below a rectangle
    SortKey key;
    int clip = 0;
    Color tint;
};

class Widget : public Component {
public:
    Color color;
    bool isTouchTarget = false;  // takes the touches that land on it, also when it cannot be seen

    Rectangle* GetRectangle() const { return node->rectangle; }
    void SetAlpha(float alpha) { color.a = alpha; }

    virtual void Draw(DrawList& list, const Paint& paint) = 0;
    // What it would like to measure, when it may be as wide as `width` (0: as it likes); for layouts and fitters.
    virtual Vector2 PreferredSize(float width) const = 0;

    void Awake() override;
    void OnDestroy() override;

protected:
    // A part of the atlas in a part of the node's own measure.
    void AddQuad(DrawList& list, const Paint& paint, const Rect& where, const Sprite& sprite, const Rect& part,
                 ColorShift shift = {}, Blend blend = Blend::Alpha) const;
};
