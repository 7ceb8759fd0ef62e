#include "engine/ui/Rectangle.h"

#include <algorithm>

void Rectangle::Awake() {
    node->rectangle = this;
    FollowParent();
}
void Rectangle::OnDestroy() { node->rectangle = nullptr; }
void Rectangle::OnParentChanged() { FollowParent(); }

Rect Rectangle::ParentBox() const {
    const Node* parent = node ? node->Parent() : nullptr;
    return parent && parent->rectangle ? parent->rectangle->Box() : Rect{};
}

Vector2 Rectangle::AnchorPoint(const Rect& box) const {
    return Vector2{box.x, box.y} + (anchorMin + (anchorMax - anchorMin) * pivot) * box.Size();
}

// The parent's edges have moved, and whatever is anchored to them moves along.
void Rectangle::FollowParent() {
    const Rect now = ParentBox();
    const Vector2 moved = AnchorPoint(now) - AnchorPoint(outer);
    outer = now;
    if (moved != Vector2{}) node->SetLocalPosition(node->LocalPosition() + Vector3(moved));
    Settle(sizeDelta + (anchorMax - anchorMin) * outer.Size(), pivot);
}

void Rectangle::Settle(Vector2 newSize, Vector2 newPivot) {
    if (newSize == size && newPivot == pivot) return;
    size = newSize;
    pivot = newPivot;
    for (const auto& child : node->Children())
        if (child->rectangle) child->rectangle->FollowParent();
}

void Rectangle::SetAnchors(Vector2 min, Vector2 max) {
    const Vector2 position = AnchoredPosition();
    anchorMin = min;
    anchorMax = max;
    SetAnchoredPosition(position);
    Settle(sizeDelta + (anchorMax - anchorMin) * outer.Size(), pivot);
}

void Rectangle::SetPivot(Vector2 newPivot) {
    const Vector2 position = AnchoredPosition();
    Settle(size, newPivot);
    SetAnchoredPosition(position);
}

void Rectangle::Fill() {
    SetAnchors({0, 0}, {1, 1});
    SetOffsets({}, {});
}

void Rectangle::SetSize(Vector2 newSize) { SetSizeDelta(newSize - (anchorMax - anchorMin) * outer.Size()); }
void Rectangle::SetSizeDelta(Vector2 delta) {
    sizeDelta = delta;
    Settle(sizeDelta + (anchorMax - anchorMin) * outer.Size(), pivot);
}

Vector2 Rectangle::AnchoredPosition() const { return node->LocalPosition().XY() - AnchorPoint(outer); }
void Rectangle::SetAnchoredPosition(Vector2 position) {
    node->SetLocalPosition({position + AnchorPoint(outer), node->LocalPosition().z});
}

Vector2 Rectangle::OffsetMin() const { return AnchoredPosition() - pivot * sizeDelta; }
Vector2 Rectangle::OffsetMax() const { return AnchoredPosition() + (Vector2{1, 1} - pivot) * sizeDelta; }
void Rectangle::SetOffsets(Vector2 min, Vector2 max) {
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + pivot * sizeDelta);
}

Rect Rectangle::OnScreen() const {
    const Affine& place = node->ToScene();
    const Rect box = Box();
    Vector2 low = place.Point({box.x, box.y}), high = low;
    for (const Vector2 corner : {Vector2{box.Right(), box.y}, {box.x, box.Top()}, {box.Right(), box.Top()}}) {
        const Vector2 point = place.Point(corner);
        low = {std::min(low.x, point.x), std::min(low.y, point.y)};
        high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool Rectangle::Contains(Vector2 screenPoint) const {
    const Affine& place = node->ToScene();
    return place.xx * place.yy != place.yx * place.xy && Box().Contains(place.PointBack(screenPoint));
}
