// The place of a piece of the interface: a rectangle that is anchored in its parent's, in screen pixels, y upward. The
// node's position is that of the pivot, relative to the parent's pivot; moving the node moves the rectangle.
#pragma once
#include "engine/scene/Node.h"

class Layout;
class LayoutPiece;
class SizeFitter;
class Widget;

// The other interface components of its node. Not copied, as a copy of the node has its own.
struct PieceParts {
    Widget* widget = nullptr;
    Layout* layout = nullptr;
    LayoutPiece* wishes = nullptr;
    SizeFitter* fitter = nullptr;
    PieceParts() = default;
    PieceParts(const PieceParts&) {}
};

class Rectangle : public Component, public PieceParts {
public:
    // --- Anchors: (0, 0) is the parent's lower left corner, (1, 1) the upper right one. Equal anchors hold a point,
    // different ones stretch it with the parent.
    Vector2 AnchorMin() const { return anchorMin; }
    Vector2 AnchorMax() const { return anchorMax; }
    Vector2 Pivot() const { return pivot; }  // the point of the rectangle that is at its position
    void SetAnchors(Vector2 min, Vector2 max);
    void SetAnchor(Vector2 point) { SetAnchors(point, point); }
    void SetPivot(Vector2 newPivot);
    void Fill();  // covers the whole parent

    // --- Size, and the same without what stretching adds
    Vector2 Size() const { return size; }
    float Width() const { return size.x; }
    float Height() const { return size.y; }
    void SetSize(Vector2 newSize);
    void SetWidth(float width) { SetSize({width, size.y}); }
    void SetHeight(float height) { SetSize({size.x, height}); }
    Vector2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vector2 delta);

    // --- Position of the pivot, relative to the anchors
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    // Of its lower left and upper right corners, relative to the anchors.
    Vector2 OffsetMin() const;
    Vector2 OffsetMax() const;
    void SetOffsets(Vector2 min, Vector2 max);

    Rect Box() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }  // in the node's own units
    Rect OnScreen() const;  // what it covers, even if it is rotated
    bool Contains(Vector2 screenPoint) const;
    Vector2 FromScreen(Vector2 screenPoint) const { return node->ToScene().PointBack(screenPoint); }

    // --- For itself and everything below it
    float alpha = 1;
    float shade = 1;  // darker below 1
    bool takesTouches = true;
    bool clips = false;  // anything beyond its edges is neither visible nor touchable

    void Awake() override;
    void OnDestroy() override;
    void OnParentChanged() override;

private:
    void Settle(Vector2 newSize, Vector2 newPivot);  // sets these, and tells those below
    void FollowParent();
    Vector2 AnchorPoint(const Rect& outer) const;
    Rect ParentBox() const;

    Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vector2 sizeDelta{100, 100}, size{100, 100};
    Rect outer;  // the parent's box when this one last adapted to it
};
