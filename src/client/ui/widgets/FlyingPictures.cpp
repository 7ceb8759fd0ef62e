#include "client/ui/widgets/FlyingPictures.h"

#include <cmath>
#include <numbers>

#include "engine/draw/DrawList.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Canvas.h"

void FlyingPictures::DrawPicture(DrawList& list, const Paint& paint, const Sprite& picture, Vector2 center, float scale,
                                 float degrees) const {
    const float turn = degrees * std::numbers::pi_v<float> / 180;
    const Vector2 half = picture.size * (scale / 2);
    const Vector2 right = Vector2{std::cos(turn), std::sin(turn)} * half.x,
                  up = Vector2{-std::sin(turn), std::cos(turn)} * half.y;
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
