#include "engine/draw/SpriteRenderer.h"

#include "engine/scene/Node.h"

void SpriteRenderer::Draw(DrawList& list, const Camera&) {
    if (!sprite || color.a <= 0) return;
    const Affine& place = node->ToScene();
    const Vector2 size = sprite->SizeInUnits(), flip{flipX ? -1.0f : 1.0f, flipY ? -1.0f : 1.0f};
    const Vector2 right = place.Direction({size.x * flip.x, 0}), up = place.Direction({0, size.y * flip.y});
    const Vector2 corner = place.Point(-sprite->pivot / sprite->pixelsPerUnit * flip);
    list.Add({corner, right, up, sprite->place, sprite->page, color, shift, blend},
             {sortingLayer, sortingOrder, place.z});
}
