// The place of an interface piece: a rectangle that hangs in its parent's, in screen pixels, y upward. The node's
// position is that of the pivot, measured from the parent's pivot; moving the node moves the rectangle.
#pragma once
#include "engine/scene/Node.h"

class Layout;
class LayoutPiece;
class SizeFitter;
class Widget;

// What else its node has for the interface; a copy of the node brings its own.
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
    // --- How it hangs: (0, 0) is the parent's lower left corner, (1, 1) the upper right one. Equal anchors hold a
    // point, different ones stretch it with the parent.
    Vector2 AnchorMin() const { return anchorMin; }
    Vector2 AnchorMax() const { return anchorMax; }
    Vector2 Pivot() const { return pivot; }  // the part of itself that stands at its position
    void SetAnchors(Vector2 min, Vector2 max);
    void SetAnchor(Vector2 point) { SetAnchors(point, point); }
    void SetPivot(Vector2 newPivot);
    void Fill();  // covers the whole parent

    // --- Its size, and the same without what stretching adds
    Vector2 Size() const { return size; }
    float Width() const { return size.x; }
    float Height() const { return size.y; }
    void SetSize(Vector2 newSize);
    void SetWidth(float width) { SetSize({width, size.y}); }
    void SetHeight(float height) { SetSize({size.x, height}); }
    Vector2 SizeDelta() const { return sizeDelta; }
    void SetSizeDelta(Vector2 delta);

    // --- Its place: of the pivot, seen from the anchors
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    // Of its lower left and upper right corners, seen from the anchors.
    Vector2 OffsetMin() const;
    Vector2 OffsetMax() const;
    void SetOffsets(Vector2 min, Vector2 max);

    Rect Box() const { return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y}; }  // in the node's own measure
    Rect OnScreen() const;  // what it covers, also when it is turned
    bool Contains(Vector2 screenPoint) const;
    Vector2 FromScreen(Vector2 screenPoint) const { return node->ToScene().PointBack(screenPoint); }

    // --- For itself and all below it
    float alpha = 1;
    float shade = 1;  // below 1 darker
    bool takesTouches = true;
    bool clips = false;  // what stands beyond its edges is neither seen nor touched

    void Awake() override;
    void OnDestroy() override;
    void OnParentChanged() override;

private:
    void Settle(Vector2 newSize, Vector2 newPivot);  // takes the new measures and tells those below
    void FollowParent();
    Vector2 AnchorPoint(const Rect& outer) const;
    Rect ParentBox() const;

    Vector2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    Vector2 sizeDelta{100, 100}, size{100, 100};
    Rect outer;  // the parent's box, as this one last hung in it
};
