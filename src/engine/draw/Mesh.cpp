#include "engine/draw/Mesh.h"

#include <array>

namespace {
std::uint32_t ToByte(float value) { return std::uint32_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); }
std::int16_t ToShort(float value) { return std::int16_t(std::clamp(value, -3.9f, 3.9f) * 8192); }

// The part of an edge that lies between two lines, as fractions of its length; empty unless first < last.
struct Share {
    float first, last;
    Share(float from, float length, float low, float high) {
        const float a = (low - from) / length, b = (high - from) / length;
        first = std::max(0.0f, std::min(a, b));
        last = std::min(1.0f, std::max(a, b));
    }
};

std::uint32_t TintOf(const Quad& quad) {
    const Color& color = quad.tint;
    if (color == Color::white && quad.blend == Blend::Alpha) return ~0u;  // most pictures are drawn as they are
    const float alpha = quad.blend == Blend::Alpha ? color.a : 0;         // additive: adds to the colour behind it
    return ToByte(color.r * color.a) | ToByte(color.g * color.a) << 8 | ToByte(color.b * color.a) << 16 |
           ToByte(alpha) << 24;
}
}  // namespace

Four Mesh::ToScreen(Vector2 place, Vector2 part) const {
    return (Four{place.x, place.y, part.x, part.y} - origin) * scale;
}

inline void Mesh::AddWhole(const Quad& quad) {
    const Rect& part = quad.part;
    const Four corner = ToScreen(quad.corner, {part.x, part.Top()});
    const Four right = Four{quad.right.x, quad.right.y, part.width, 0} * scale;
    const Four up = Four{quad.up.x, quad.up.y, 0, -part.height} * scale;
    const std::uint32_t tint = TintOf(quad);
    Vertex* to = vertices.Take(4);
    to[0] = {corner, tint};
    to[1] = {corner + right, tint};
    to[2] = {corner + up, tint};
    to[3] = {corner + right + up, tint};
}

void Mesh::Fill(const DrawList& list, const Renderer::View& view, Vector2 screen, const Atlas& atlas,
                bool newByProcessor) {
    byProcessor = newByProcessor;
    const Vector2 center = view.center, half = view.halfSize;
    scale = Four{1 / half.x, 1 / half.y, 1, 1};
    pixels = {screen.x * scale[0] / 2, screen.y * scale[1] / 2};
    seen = {center.x - half.x, center.y - half.y, 2 * half.x, 2 * half.y};
    RoundClips(list);
    vertices.Clear();
    shifts.clear();
    runs.clear();
    easy = {};
    for (int i = 0, count = list.Count(); i < count; i++) {
        const Quad& quad = list[i];
        const Atlas::Place& page = atlas.PlaceOf(quad.page);
        origin = Four{center.x, center.y, -page.corner.x, -page.corner.y};
        const std::size_t first = vertices.Count();
        // The processor is only quick with upright quads that don't reach beyond the screen.
        if (quad.clip == 0 && !byProcessor)
            AddWhole(quad);
        else
            AddSeen(quad, clips[std::size_t(quad.clip)]);
        if (vertices.Count() == first) continue;  // it isn't visible
        const bool isShifted = quad.shift != ColorShift{};
        if (isShifted) Shift(quad.shift, first);
        const int mask = list.Clips()[std::size_t(quad.clip)].hasMask ? quad.clip : 0;
        const Program program = mask || isShifted ? Program::Full
                                : byProcessor     ? QuickestFor(quad, page.isOpaque)
                                                  : Program::Smooth;
        const float work = byProcessor ? Area(first) : 1;
        if (!runs.empty() && runs.back().program == program && runs.back().mask == mask && easy.work == 0)
            runs.back().work += work;
        else
            Join({first / 4, mask, program, work});
    }
    if (!shifts.empty()) shifts.resize(vertices.Count());
}

void Mesh::Shift(const ColorShift& shift, std::size_t first) {
    shifts.resize(first);
    shifts.resize(vertices.Count(), {ToShort(shift.hue), ToShort(shift.saturation), ToShort(shift.lightness)});
}

// Rounds the edges of clips to whole screen pixels.
void Mesh::RoundClips(const DrawList& list) {
    clips.clear();
    for (const DrawList::ClipArea& area : list.Clips()) {
        if (!area.hasRect) {
            clips.push_back(seen);
            continue;
        }
        const Rect& rect = area.rect;
        const auto round = [](float place, float from, float pixelsPerUnit) {
            return std::floor((place - from) * pixelsPerUnit + 0.5f) / pixelsPerUnit + from;
        };
        float left = round(rect.x, seen.x, pixels.x), right = round(rect.Right(), seen.x, pixels.x);
        float bottom = round(rect.y, seen.y, pixels.y), top = round(rect.Top(), seen.y, pixels.y);
        if (byProcessor) {
            left = std::max(left, seen.x);
            bottom = std::max(bottom, seen.y);
            right = std::min(right, seen.Right());
            top = std::min(top, seen.Top());
        }
        clips.push_back({left, bottom, right - left, top - bottom});
    }
}

Program Mesh::QuickestFor(const Quad& quad, bool isOpaque) const {
    if (!IsSharp(quad)) return Program::Smooth;
    if (quad.tint != Color::white || quad.blend != Blend::Alpha) return Program::Tint;
    return isOpaque ? Program::Copy : Program::Cover;
}

// Whether each pixel of the picture covers whole pixels of the screen. A picture of a single row or column may have any
// size in that direction.
bool Mesh::IsSharp(const Quad& quad) const {
    if (quad.right.y != 0 || quad.up.x != 0) return false;
    const Sprite& white = *Sprites::White();
    if (quad.page == white.page && quad.part == white.place) return true;
    const auto fits = [&](float corner, float length, float part, float partLength) {
        constexpr float nothing = 0.03f;  // pixels
        if (partLength <= 1) return true;
        const float times = std::round(length / partLength), first = corner - part * times;
        return times != 0 && std::abs(length - times * partLength) < nothing &&
               std::abs(first - std::round(first)) < nothing;
    };
    const Vector2 corner = (quad.corner - Vector2{seen.x, seen.y}) * pixels;
    const Rect& part = quad.part;
    return fits(corner.x, quad.right.x * pixels.x, part.x, part.width) &&
           fits(corner.y, quad.up.y * pixels.y, -part.Top(), part.height);
}

// The area of all quads from vertex `first` on, in screen pixels: a turned quad that was cut may have become several.
float Mesh::Area(std::size_t first) const {
    float sum = 0;
    for (std::size_t i = first; i < vertices.Count(); i += 4) {
        const Four right = vertices[i + 1].place - vertices[i].place, up = vertices[i + 2].place - vertices[i].place;
        sum += std::abs(right[0] * up[1] - right[1] * up[0]);
    }
    return sum * pixels.x * pixels.y / (scale[0] * scale[1]);
}

// The cost of each program: on the processor in nanoseconds per pixel. A graphics chip is equally fast with all of
// them, so only calls count.
constexpr float pixelCosts[] = {2, 4, 5, 12, 14}, quadCosts[] = {0, 0, 0, 0, 1};
constexpr float callByProcessor = 15000, callOfChip = 64;

// Quads that a quicker program could draw are added to the run of a slower one, until a call of their own is worth it.
void Mesh::Join(const Run& added) {
    const float call = byProcessor ? callByProcessor : callOfChip;
    const auto cost = [&](Program by) { return (byProcessor ? pixelCosts : quadCosts)[std::size_t(by)]; };
    if (runs.empty() || runs.back().mask != added.mask ||
        runs.back().work * (cost(added.program) - cost(runs.back().program)) >= call) {
        runs.push_back(added);
        easy = {};
        return;
    }
    Run& run = runs.back();
    run.work += added.work;
    if (added.program >= run.program) {
        run.program = added.program;
        easy = {};
        return;
    }
    if (easy.work == 0) easy = {added.first, added.mask, added.program};
    easy.program = std::max(easy.program, added.program);
    easy.work += added.work;
    if (easy.work * (cost(run.program) - cost(easy.program)) >= call) runs.push_back(std::exchange(easy, {}));
}

void Mesh::AddSeen(const Quad& quad, const Rect& clip) {
    const std::size_t first = vertices.Count();
    quad.right.y == 0 && quad.up.x == 0 ? AddCut(quad, clip) : AddTurnedCut(quad, clip);
    if (!byProcessor) return;
    // Rounding errors must not take quads that were cut beyond the edge of the screen.
    for (std::size_t i = first; i < vertices.Count(); i++)
        for (const int axis : {0, 1}) vertices[i].place[axis] = std::clamp(vertices[i].place[axis], -1.0f, 1.0f);
}

void Mesh::AddCut(const Quad& quad, const Rect& clip) {
    const Share x(quad.corner.x, quad.right.x, clip.x, clip.Right()), y(quad.corner.y, quad.up.y, clip.y, clip.Top());
    if (!(x.first < x.last && y.first < y.last)) return;
    if (x.first == 0 && x.last == 1 && y.first == 0 && y.last == 1) return AddWhole(quad);
    Quad rest = quad;
    rest.corner += quad.right * x.first + quad.up * y.first;
    rest.right *= x.last - x.first;
    rest.up *= y.last - y.first;
    rest.part = {quad.part.x + quad.part.width * x.first, quad.part.y + quad.part.height * (1 - y.last),
                 quad.part.width * (x.last - x.first), quad.part.height * (y.last - y.first)};
    AddWhole(rest);
}

// Cuts a turned quad along each side of the rectangle in turn, and adds what remains as triangles.
void Mesh::AddTurnedCut(const Quad& quad, const Rect& clip) {
    struct Point {
        Vector2 place, part;
    };
    const Rect& part = quad.part;
    std::array<Point, 8> points{{{quad.corner, {part.x, part.Top()}},
                                 {quad.corner + quad.right, {part.Right(), part.Top()}},
                                 {quad.corner + quad.right + quad.up, {part.Right(), part.y}},
                                 {quad.corner + quad.up, {part.x, part.y}}}};
    if (std::all_of(points.begin(), points.begin() + 4, [&](const Point& each) { return clip.Contains(each.place); }))
        return AddWhole(quad);
    std::size_t count = 4;
    for (int side = 0; side < 4; side++) {
        const auto depth = [&](const Point& point) {  // how far inside this side
            return side == 0   ? point.place.x - clip.x
                   : side == 1 ? clip.Right() - point.place.x
                   : side == 2 ? point.place.y - clip.y
                               : clip.Top() - point.place.y;
        };
        std::array<Point, 8> kept;
        std::size_t keptCount = 0;
        for (std::size_t i = 0; i < count && keptCount < kept.size(); i++) {
            const Point &from = points[i], &to = points[(i + 1) % count];
            const float here = depth(from), there = depth(to);
            if (here >= 0) kept[keptCount++] = from;
            if ((here < 0) != (there < 0) && keptCount < kept.size()) {
                const float share = here / (here - there);
                kept[keptCount++] = {Lerp(from.place, to.place, share), Lerp(from.part, to.part, share)};
            }
        }
        points = kept;
        count = keptCount;
    }
    const std::uint32_t tint = TintOf(quad);
    for (std::size_t i = 1; i + 1 < count; i++)
        for (const std::size_t corner : {std::size_t(0), i, i + 1, i + 1})
            *vertices.Take(1) = {ToScreen(points[corner].place, points[corner].part), tint};
}
