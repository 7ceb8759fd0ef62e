// What a rectangle shows: a picture, a text. A node has at most one. They are drawn in the order of the tree, later
// ones over earlier ones, children over their parent.
#pragma once
#include "engine/draw/DrawList.h"
#include "engine/ui/Rectangle.h"

struct Paint {  // applies to everything below a rectangle
    SortKey key;
    int clip = 0;
    Color tint;
};

class Widget : public Component {
public:
    Color color;
    bool isTouchTarget = false;  // takes the touches that land on it, even if it is invisible

    Rectangle* GetRectangle() const { return node->rectangle; }
    void SetAlpha(float alpha) { color.a = alpha; }

    virtual void Draw(DrawList& list, const Paint& paint) = 0;
    // The size that it would like to have, at most `width` wide (0: no limit); for layouts and fitters.
    virtual Vector2 PreferredSize(float width) const = 0;

    void Awake() override;
    void OnDestroy() override;

protected:
    // Draws a part of the sprite's page at a place in the node's own units.
    void AddQuad(DrawList& list, const Paint& paint, const Rect& where, const Sprite& sprite, const Rect& part,
                 ColorShift shift = {}, Blend blend = Blend::Alpha) const;
};
