#include "engine/ui/Image.h"

#include <algorithm>
#include <numbers>

#include "engine/ui/Canvas.h"

namespace {
// One direction of a sliced picture: where its three parts begin and end on the rectangle, and which pixels they show.
// The middle stretches a single pixel, as all of them are the same: without a graphics chip that is drawn much faster.
struct Slices {
    float place[4], first[3], count[3];
};
Slices Slice(float from, float size, float pictureSize, float pixel) {
    const float border = std::floor(pictureSize / 3);
    const float width = std::min(border * pixel, size / 2);
    return {{from, from + width, from + size - width, from + size},
            {0, std::floor(pictureSize / 2), pictureSize - border},
            {border, 1, border}};
}

// The lengths of the node's unit vectors on the screen.
Vector2 ScaleOf(const Node& node) {
    const Affine& place = node.ToScene();
    return {Vector2{place.xx, place.xy}.Length(), Vector2{place.yx, place.yy}.Length()};
}
}  // namespace

void Image::SetSprite(std::string_view name) { sprite = Sprites::Find(name); }

Vector2 Image::PreferredSize(float) const { return sprite && mode != ImageMode::Sliced ? sprite->size : Vector2{}; }

void Image::Draw(DrawList& list, const Paint& paint) {
    const Rect box = GetRectangle()->Box();
    if (box.width <= 0 || box.height <= 0) return;
    const Sprite* own = sprite;
    if (spriteForNow) sprite = spriteForNow;
    DrawPicture(list, paint, box);
    sprite = own;
}

void Image::DrawPicture(DrawList& list, const Paint& paint, const Rect& box) const {
    if (!sprite) {
        const Sprite& white = *Sprites::White();
        return AddQuad(list, paint, box, white, {white.place.x + 1, white.place.y + 1, 2, 2}, shift, blend);
    }
    switch (mode) {
        case ImageMode::Sliced: return DrawSliced(list, paint, box);
        case ImageMode::Tiled: return DrawTiled(list, paint, box);
        case ImageMode::Fitted: return AddPart(list, paint, FittedIn(box), {0, 0, 1, 1});
        case ImageMode::FilledRound: return DrawRound(list, paint, box);
        default: break;
    }
    const float fill = std::clamp(fillAmount, 0.0f, 1.0f);
    Rect seen{0, 0, 1, 1};  // from the lower left corner
    if (mode == ImageMode::FilledLeft) seen = {0, 0, fill, 1};
    if (mode == ImageMode::FilledRight) seen = {1 - fill, 0, fill, 1};
    if (mode == ImageMode::FilledBottom) seen = {0, 0, 1, fill};
    if (mode == ImageMode::FilledTop) seen = {0, 1 - fill, 1, fill};
    if (seen.width > 0 && seen.height > 0) AddPart(list, paint, box, seen);
}

// Draws a part of the picture where it belongs in the whole one's box. `seen`: fractions from the lower left corner.
void Image::AddPart(DrawList& list, const Paint& paint, const Rect& box, const Rect& seen) const {
    Rect where{box.x + seen.x * box.width, box.y + seen.y * box.height, seen.width * box.width,
               seen.height * box.height};
    const Rect& all = sprite->place;
    const Rect part{all.x + seen.x * all.width, all.y + (1 - seen.Top()) * all.height, seen.width * all.width,
                    seen.height * all.height};
    if (flipX) where = {2 * box.x + box.width - where.x, where.y, -where.width, where.height};
    if (flipY) where = {where.x, 2 * box.y + box.height - where.y, where.width, -where.height};
    AddQuad(list, paint, where, *sprite, part, shift, blend);
}

Rect Image::FittedIn(const Rect& box) const {
    const Vector2 scale = ScaleOf(*node), size = sprite->size;
    if (scale.x <= 0 || scale.y <= 0) return box;
    // Screen pixels per pixel of the picture: the largest multiple of a half that fits, or a fraction if 1 doesn't.
    float factor = std::min(box.width * scale.x / size.x, box.height * scale.y / size.y);
    if (factor >= 1) factor = std::floor(factor * 2 + 0.01f) / 2;
    const Vector2 fitted{size.x * factor / scale.x, size.y * factor / scale.y};
    return {box.Center().x - fitted.x / 2, box.Center().y - fitted.y / 2, fitted.x, fitted.y};
}

void Image::DrawSliced(DrawList& list, const Paint& paint, const Rect& box) const {
    const Vector2 scale = ScaleOf(*node);
    if (scale.x <= 0 || scale.y <= 0) return;
    const float pixel = pixelSize > 0 ? pixelSize : Canvas::ArtPixel();
    const Slices x = Slice(box.x, box.width, sprite->size.x, pixel / scale.x);
    const Slices y = Slice(box.y, box.height, sprite->size.y, pixel / scale.y);
    for (int row = 0; row < 3; row++)
        for (int column = 0; column < 3; column++) {
            const Rect where{x.place[column], y.place[row], x.place[column + 1] - x.place[column],
                             y.place[row + 1] - y.place[row]};
            if (where.width <= 0 || where.height <= 0) continue;
            const Rect part{sprite->place.x + x.first[column], sprite->place.Top() - y.first[row] - y.count[row],
                            x.count[column], y.count[row]};
            AddQuad(list, paint, where, *sprite, part, shift, blend);
        }
}

void Image::DrawTiled(DrawList& list, const Paint& paint, const Rect& box) const {
    const Vector2 scale = ScaleOf(*node);
    const float pixel = pixelSize > 0 ? pixelSize : Canvas::ArtPixel();
    const Vector2 tile{sprite->size.x * pixel / scale.x, sprite->size.y * pixel / scale.y};
    if (!(tile.x > 0 && tile.y > 0) || box.width / tile.x * box.height / tile.y > 10'000) return;
    for (float y = box.y; y < box.Top(); y += tile.y)
        for (float x = box.x; x < box.Right(); x += tile.x) {
            const Rect seen{0, 0, std::min(1.0f, (box.Right() - x) / tile.x), std::min(1.0f, (box.Top() - y) / tile.y)};
            AddPart(list, paint, {x, y, tile.x, tile.y}, seen);
        }
}

// Draws the pixels that a clock's hand has passed on its way round from the top, row by row.
void Image::DrawRound(DrawList& list, const Paint& paint, const Rect& box) const {
    const float fill = std::clamp(fillAmount, 0.0f, 1.0f), angle = fill * 2 * std::numbers::pi_v<float>;
    if (fill <= 0) return;
    if (fill >= 1) return AddPart(list, paint, box, {0, 0, 1, 1});
    const float handX = std::sin(angle), handY = std::cos(angle);
    const int width = int(sprite->size.x), height = int(sprite->size.y);
    for (int row = 0; row < height; row++) {
        const float y = float(row) + 0.5f - sprite->size.y / 2;
        const auto isPassed = [&](int column) {
            const float x = float(column) + 0.5f - sprite->size.x / 2;
            const bool behindHand = x * handY - y * handX <= 0;
            return x >= 0 ? fill >= 0.5f || behindHand : fill > 0.5f && behindHand;
        };
        for (int column = 0; column < width;) {
            const int first = column;
            while (column < width && isPassed(column)) column++;
            if (column > first)
                AddPart(list, paint, box,
                        {float(first) / sprite->size.x, float(row) / sprite->size.y,
                         float(column - first) / sprite->size.x, 1 / sprite->size.y});
            else
                column++;
        }
    }
}
