#include "engine/draw/DrawList.h"

#include <algorithm>
#include <bit>
#include <numeric>

#include "base/Turn.h"

namespace {
// The float's bits, changed so that they sort like the values when compared as unsigned numbers.
std::uint32_t Ordered(float value) {
    const auto bits = std::bit_cast<std::uint32_t>(value + 0.0f);
    return bits & 0x80000000u ? ~bits : bits | 0x80000000u;
}
}  // namespace

void DrawList::Clear() {
    quads.Clear();
    keys.Clear();
    clips.resize(1);
}

Quad& DrawList::Add(SortKey key) {
    const auto layer = std::uint64_t(std::clamp(key.layer, 0, 63));
    const auto order = std::uint64_t(std::clamp(key.order, -32768, 32767) + 32768);
    const auto depth = std::uint64_t(~Ordered(key.depth) >> 8);  // farther things come first
    const std::size_t index = keys.Count();
    if (index <= indexMask) *keys.Take(1) = layer << 58 | order << 42 | depth << 18 | index;
    return *quads.Take(1);
}

void DrawList::Add(const Sprite& sprite, Vector2 place, SortKey key, const SpriteLook& look) {
    Quad& quad = Add(key);
    const Vector2 size = sprite.SizeInUnits() * look.scale;
    Vector2 toCorner = -sprite.pivot / sprite.pixelsPerUnit * look.scale, right{size.x, 0}, up{0, size.y};
    if (look.rotation != 0) {
        const Vector2 toward = Toward(look.rotation);
        toCorner = Turned(toCorner, toward);
        right = Turned(right, toward);
        up = Turned(up, toward);
    }
    quad = {.corner = place + toCorner,
            .right = right,
            .up = up,
            .part = sprite.place,
            .page = sprite.page,
            .tint = look.tint,
            .shift = look.shift,
            .blend = look.blend};
}

void DrawList::Fill(const Rect& area, SortKey key, Color color) {
    if (area.width <= 0 || area.height <= 0) return;
    const Sprite& white = *Sprites::White();
    Add({.corner = {area.x, area.y},
         .right = {area.width, 0},
         .up = {0, area.height},
         .part = white.place,
         .page = white.page,
         .tint = color},
        key);
}

void DrawList::AddFlowing(const Quad& quad, const Sprite& sprite, Vector2 times, Vector2 move, SortKey key) {
    if (times.x <= 0 || times.y <= 0 || times.x * times.y > 10000) return;
    // The pieces start where the picture does, so the first and the last are cut.
    const Vector2 start{move.x - std::floor(move.x), move.y - std::floor(move.y)};
    Quad piece = quad;
    piece.page = sprite.page;
    for (float y = -start.y; y < times.y; y++)
        for (float x = -start.x; x < times.x; x++) {
            const float left = std::max(x, 0.0f), right = std::min(x + 1, times.x);
            const float bottom = std::max(y, 0.0f), top = std::min(y + 1, times.y);
            if (right <= left || top <= bottom) continue;
            piece.corner = quad.corner + quad.right * (left / times.x) + quad.up * (bottom / times.y);
            piece.right = quad.right * ((right - left) / times.x);
            piece.up = quad.up * ((top - bottom) / times.y);
            piece.part = {sprite.place.x + (left - x) * sprite.place.width,
                          sprite.place.y + (y + 1 - top) * sprite.place.height, (right - left) * sprite.place.width,
                          (top - bottom) * sprite.place.height};
            Add(piece, key);
        }
}

void DrawList::AddLine(Vector2 from, Vector2 to, float width, const Sprite* sprite, float move, SortKey key,
                       Color tint) {
    const Vector2 way = to - from, aside = Vector2{-way.y, way.x}.Normalized() * width;
    if (aside == Vector2{}) return;
    Quad quad{.corner = from - aside / 2, .right = way, .up = aside, .tint = tint};
    if (sprite) {
        const float pieceLength = width * sprite->size.x / sprite->size.y;
        return AddFlowing(quad, *sprite, {way.Length() / pieceLength, 1}, {move, 0}, key);
    }
    quad.part = Sprites::White()->place;
    quad.page = Sprites::White()->page;
    Add(quad, key);
}

int DrawList::AddClip(const Rect& rect) {
    clips.push_back({.rect = rect, .hasRect = true});
    return int(clips.size()) - 1;
}

int DrawList::AddMask(const Quad& picture, bool outside, int clip) {
    ClipArea area = clips[std::size_t(clip)];
    area.mask = picture;
    area.hasMask = true;
    area.outside = outside;
    clips.push_back(area);
    return int(clips.size()) - 1;
}

// A radix sort, byte by byte from the lowest: faster than comparing, as most bytes are the same in all keys. It needn't
// sort the index, as the keys are already in the order of adding.
void DrawList::Sort() {
    if (std::is_sorted(keys.begin(), keys.end())) return;  // many lists are filled in order
    static Stock<std::uint64_t> sorted;
    sorted.Clear();
    sorted.Take(keys.Count());
    std::uint64_t differences = 0;
    for (const std::uint64_t key : keys) differences |= key ^ keys[0];
    for (int shift = std::popcount(indexMask); shift < 64; shift += 8) {
        const auto digit = [&](std::uint64_t key) { return std::size_t(key >> shift & 255); };
        if (digit(differences) == 0) continue;
        std::array<std::size_t, 257> places{};  // where each digit's keys begin
        for (const std::uint64_t key : keys) places[digit(key) + 1]++;
        std::partial_sum(places.begin(), places.end(), places.begin());
        for (const std::uint64_t key : keys) sorted[places[digit(key)]++] = key;
        std::swap(keys, sorted);
    }
}
