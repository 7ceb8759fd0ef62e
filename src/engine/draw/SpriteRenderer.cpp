#include "engine/draw/SpriteRenderer.h"

#include "engine/scene/Node.h"

void SpriteRenderer::Draw(DrawList& list, const Camera&) {
    if (!sprite || color.a <= 0) return;
    const Affine& place = node->ToScene();
    Quad& quad = list.Add({sortingLayer, sortingOrder, place.z});
    const Vector2 size = sprite->SizeInUnits(), flip{flipX ? -1.0f : 1.0f, flipY ? -1.0f : 1.0f};
    quad = {.corner = place.Point(-sprite->pivot / sprite->pixelsPerUnit * flip),
            .right = Vector2{place.xx, place.xy} * (size.x * flip.x),
            .up = Vector2{place.yx, place.yy} * (size.y * flip.y),
            .part = sprite->place,
            .page = sprite->page,
            .tint = color,
            .shift = shift,
            .blend = blend};
}
