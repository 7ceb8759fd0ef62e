#include "engine/ui/Widget.h"

void Widget::Awake() {
    // In a copy this may run before the rectangle's own Awake.
    node->rectangle = node->GetOrAddComponent<Rectangle>();
    node->rectangle->widget = this;
}
void Widget::OnDestroy() {
    if (node->rectangle && node->rectangle->widget == this) node->rectangle->widget = nullptr;
}

void Widget::AddQuad(DrawList& list, const Paint& paint, const Rect& where, const Sprite& sprite, const Rect& part,
                     ColorShift shift, Blend blend) const {
    const Affine& place = node->ToScene();
    list.Add({.corner = place.Point({where.x, where.y}),
              .right = place.Direction({where.width, 0}),
              .up = place.Direction({0, where.height}),
              .part = part,
              .page = sprite.page,
              .tint = color * paint.tint,
              .shift = shift,
              .blend = blend,
              .clip = paint.clip},
             paint.key);
}
