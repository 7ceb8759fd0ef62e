// Components that place the children of their rectangle. They run before each frame is drawn, parents before children;
// ForceLayout runs them at once, for callers that need the new sizes. Inactive children are left out.
#pragma once
#include "engine/ui/Rectangle.h"

struct Padding {
    float left = 0, top = 0, right = 0, bottom = 0;
};
enum class LayoutAlign : std::uint8_t { Start, Middle, End };  // from the left, and from the top

class Layout : public Component {
public:
    Padding padding;
    Vector2 spacing;
    LayoutAlign alignX = LayoutAlign::Start, alignY = LayoutAlign::Start;

    virtual Vector2 PreferredSize(float width) const = 0;
    virtual void Place() = 0;

    void Awake() override;
    void OnDestroy() override;

protected:
    const std::vector<Rectangle*>& Pieces() const;

private:
    mutable std::vector<Rectangle*> pieces;
};

// Equal cells in rows, from the top left.
class GridLayout : public Layout {
public:
    Vector2 cellSize{100, 100};
    int columns = 0, rows = 0;  // 0: as many as fit; with `rows` set it fills column by column

    Vector2 PreferredSize(float width) const override;
    void Place() override;

private:
    struct Shape {
        int columns = 1, rows = 1;
    };
    Shape ShapeFor(int count, float width) const;
};

// One after the other, in a row or a column.
class LineLayout : public Layout {
public:
    bool vertical = false, reversed = false;
    bool fitWidth = false, fitHeight = false;        // gives each piece the size that it prefers
    bool spreadWidth = false, spreadHeight = false;  // distributes the space that is left, or fills the other direction

    Vector2 PreferredSize(float width) const override;
    void Place() override;

private:
    Vector2 SizeOf(const Rectangle& piece, float width) const;
};

// What a piece asks of the layout that it is in.
class LayoutPiece : public Component {
public:
    bool ignored = false;         // stays where it is
    float width = 0, height = 0;  // preferred, if above 0

    void Awake() override;
    void OnDestroy() override;
};

// Takes the size that its widget or layout prefers.
class SizeFitter : public Component {
public:
    bool horizontal = false, vertical = true;

    void Awake() override;
    void OnDestroy() override;
    void Fit() const;
};

Vector2 PreferredSize(const Rectangle& rectangle, float width = 0);
void ForceLayout(Rectangle* rectangle);  // for it and all below it
