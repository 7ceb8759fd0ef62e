#include "engine/text/TextLabel.h"

#include "engine/scene/Node.h"

Vector2 TextLabel::Size() const { return (box == Vector2{} ? text.PreferredSize() : box) / pixelsPerUnit; }

void TextLabel::Draw(DrawList& list, const Camera&) {
    if (text.Text().empty() || color.a <= 0) return;
    text.SetBox(Size() * pixelsPerUnit);
    const Affine& node = this->node->ToScene();
    const float unit = 1 / pixelsPerUnit;
    Affine place{node.xx * unit, node.xy * unit, node.yx * unit, node.yy * unit, node.x, node.y, node.z};
    const Vector2 corner = place.Point(-text.Box() * pivot);
    place.x = corner.x;
    place.y = corner.y;
    text.Draw(list, place, {sortingLayer, sortingOrder, node.z}, color);
}
