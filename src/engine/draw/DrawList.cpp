#include "engine/draw/DrawList.h"

#include <algorithm>
#include <bit>

namespace {
// The float's bits, turned so that their order as a number is the order of the values.
std::uint32_t Ordered(float value) {
    const auto bits = std::bit_cast<std::uint32_t>(value + 0.0f);
    return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}
}  // namespace

void DrawList::Clear() {
    quads.clear();
    keys.clear();
    clips.resize(1);
}

void DrawList::Add(const Quad& quad, SortKey key) {
    if (quads.size() > indexMask) return;
    const auto layer = std::uint64_t(std::clamp(key.layer, 0, 63));
    const auto order = std::uint64_t(std::clamp(key.order, -32768, 32767) + 32768);
    const auto depth = std::uint64_t(~Ordered(key.depth) >> 8);  // farther things come first
    keys.push_back(layer << 58 | order << 42 | depth << 18 | quads.size());
    quads.push_back(quad);
}

void DrawList::Add(const Sprite& sprite, Vector2 place, SortKey key, Color tint) {
    const Vector2 size = sprite.SizeInUnits();
    Add({.corner = place - sprite.pivot / sprite.pixelsPerUnit,
         .right = {size.x, 0},
         .up = {0, size.y},
         .part = sprite.place,
         .page = sprite.page,
         .tint = tint},
        key);
}

int DrawList::AddClip(const Rect& rect) {
    clips.push_back(rect);
    return int(clips.size()) - 1;
}

void DrawList::Sort() { std::sort(keys.begin(), keys.end()); }
