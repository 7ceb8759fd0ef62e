#include "client/view/LandLayer.h"

#include <map>

#include "client/view/PixelPerfectCamera.h"
#include "engine/draw/Pages.h"

namespace {
Vector2 OnPixels(const DrawList& list, Vector2 place) {
    return list.FromPixels(PixelPerfect::FitToGrid(list.ToPixels(place), 1));
}
}  // namespace

std::vector<const LandLayer*> LandLayer::Of(const std::vector<const Sprite*>& pictures) {
    static std::map<const Sprite*, LandLayer> known;  // as looking at all pixels takes a while
    std::vector<int> pages;
    for (const Sprite* picture : pictures)
        if (picture && !known.contains(picture)) pages.push_back(picture->page);
    Sprites::Unpack(pages);
    std::vector<const LandLayer*> layers;
    for (const Sprite* picture : pictures) {
        if (picture && !known.contains(picture)) known.emplace(picture, LandLayer(*picture));
        layers.push_back(picture ? &known.at(picture) : nullptr);
    }
    return layers;
}

LandLayer::LandLayer(const Sprite& picture) : picture(picture), lowestRow(picture) {
    lowestRow.place = {picture.place.x, picture.place.Top() - 1, picture.place.width, 1};
    const Picture pixels = Sprites::PictureOf(picture);
    const auto isRow = [&](int row, int alpha) {
        for (int x = 0; x < pixels.width; x++)
            if (pixels.Pixel(x, row)[3] != alpha) return false;
        return true;
    };
    int empty = 0, solid = 0;
    while (empty < pixels.height && isRow(empty, 0)) empty++;
    while (solid < pixels.height && isRow(pixels.height - 1 - solid, 255)) solid++;
    emptyShare = float(empty) / float(pixels.height);
    solidShare = float(solid) / float(pixels.height);
}

Rect LandLayer::AreaAt(const DrawList& list, Vector2 place, Vector2 scale) const {
    const Vector2 corner = OnPixels(list, place - picture.pivot * scale / picture.pixelsPerUnit);
    const Vector2 size = picture.SizeInUnits() * scale;
    return {corner.x, corner.y, size.x, size.y};
}

float LandLayer::HidesBelow(const DrawList& list, Vector2 place, Vector2 scale) const {
    const Rect area = AreaAt(list, place, scale);
    return solidShare > 0 ? area.y + area.height * solidShare : -1e6f;
}

void LandLayer::Draw(DrawList& list, Vector2 place, Vector2 scale, const Rect& seen, SortKey key, Color tint) const {
    const Rect area = AreaAt(list, place, scale);
    const Vector2 first = OnPixels(list, {seen.x, seen.y});
    const Vector2 last = OnPixels(list, {seen.Right(), std::min(seen.Top(), area.Top() - area.height * emptyShare)});
    if (last.x <= first.x) return;
    // Fills from one height to another; `share` is where the first one is in the picture.
    const auto draw = [&](const Sprite& sprite, float from, float to, float height, float share) {
        if (to <= from) return;
        list.AddFlowing({.corner = {first.x, from}, .right = {last.x - first.x, 0}, .up = {0, to - from}, .tint = tint},
                        sprite, {(last.x - first.x) / area.width, (to - from) / height},
                        {(first.x - area.x) / area.width, share}, key);
    };
    const float from = std::max(first.y, area.y), below = std::min(last.y, area.y);
    draw(picture, from, last.y, area.height, (from - area.y) / area.height);
    draw(lowestRow, first.y, below, below - first.y, 0);
}
