#include "client/ui/widgets/FlyingPictures.h"

#include "base/Turn.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Sprite.h"

void FlyingPictures::DrawPicture(DrawList& list, const Paint& paint, const Sprite& picture, Vector2 center, float scale,
                                 float degrees) const {
    const Vector2 half = picture.size * (scale / 2), toward = Toward(degrees);
    const Vector2 right = toward * half.x, up = Turned({0, half.y}, toward);
    const Affine& place = node->ToScene();
    list.Add({.corner = place.Point(center - right - up),
              .right = place.Direction(right * 2),
              .up = place.Direction(up * 2),
              .part = picture.place,
              .page = picture.page,
              .tint = color * paint.tint,
              .clip = paint.clip},
             paint.key);
}
