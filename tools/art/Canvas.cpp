#include "Canvas.h"

#include <algorithm>
#include <cmath>

std::uint64_t HashOf(std::string_view text) {
    std::uint64_t hash = 0xcbf29ce484222325u;
    for (const char c : text) hash = (hash ^ std::uint8_t(c)) * 0x100000001b3u;
    return hash;
}

Pixel* Canvas::At(int x, int y) {
    if (wraps) x = (x % width + width) % width, y = (y % height + height) % height;
    return Contains(x, y) ? &pixels[std::size_t(y * width + x)] : nullptr;
}

Pixel Canvas::Get(int x, int y) const {
    const Pixel* pixel = const_cast<Canvas*>(this)->At(x, y);
    return pixel ? *pixel : Pixel{};
}

void Canvas::Put(int x, int y, Ink ink, int ownShade) {
    Pixel* pixel = At(x, y);
    if (!pixel || !ink.ramp || (onlyOver && !pixel->ramp)) return;
    const int shade = std::clamp(ink.shade >= 0 ? ink.shade : ownShade, 0, int(Shine));
    *pixel = {ink.ramp, std::int8_t(shade), std::uint8_t(ink.alpha)};
}

void Canvas::Clear(int x, int y) {
    if (Pixel* pixel = At(x, y)) *pixel = {};
}

void Canvas::Shift(int x, int y, int shades) {
    Pixel* pixel = At(x, y);
    if (pixel && pixel->ramp) pixel->shade = std::int8_t(std::clamp(pixel->shade + shades, 0, int(Shine)));
}

void Canvas::Flat(Area area, Ink ink) {
    for (int y = area.y; y < area.y + area.height; y++)
        for (int x = area.x; x < area.x + area.width; x++) Put(x, y, ink);
}

void Canvas::Box(Area area, Ink ink) {
    for (int y = 0; y < area.height; y++)
        for (int x = 0; x < area.width; x++) {
            const bool lit = y == 0 || x == 0, dark = y == area.height - 1 || x == area.width - 1;
            const int shade = lit && dark ? Base : lit ? Light : dark ? Shadow : Base;
            Put(area.x + x, area.y + y, ink, shade);
        }
}

void Canvas::Ball(Area area, Ink ink) {
    const float rx = float(area.width) / 2, ry = float(area.height) / 2;
    for (int y = 0; y < area.height; y++)
        for (int x = 0; x < area.width; x++) {
            const float dx = (float(x) + 0.5f - rx) / rx, dy = (float(y) + 0.5f - ry) / ry;
            const float square = dx * dx + dy * dy;
            if (square > 1.02f) continue;
            const float light = -0.5f * dx - 0.66f * dy + 0.56f * std::sqrt(std::max(0.f, 1 - square));
            const int shade = light > 0.9f     ? Shine
                              : light > 0.62f  ? Light
                              : light > 0.12f  ? Base
                              : light > -0.36f ? Shadow
                                               : Deep;
            Put(area.x + x, area.y + y, ink, shade);
        }
}

void Canvas::Disc(Area area, Ink ink) {
    if (ink.shade < 0) ink.shade = Base;
    Ball(area, ink);
}

void Canvas::Ring(Area area, Ink ink) {
    const auto inside = [&](int x, int y) {
        const float rx = float(area.width) / 2, ry = float(area.height) / 2;
        const float dx = (float(x) + 0.5f - rx) / rx, dy = (float(y) + 0.5f - ry) / ry;
        return dx * dx + dy * dy <= 1.02f;
    };
    for (int y = 0; y < area.height; y++)
        for (int x = 0; x < area.width; x++)
            if (inside(x, y) && !(inside(x - 1, y) && inside(x + 1, y) && inside(x, y - 1) && inside(x, y + 1)))
                Put(area.x + x, area.y + y, ink, y < area.height / 2 ? Light : Shadow);
}

namespace {
// Across a cylinder: from the lit side over the highlight to the shadow.
int RoundShade(int at, int of) {
    const float place = (float(at) + 0.5f) / float(of);
    if (of < 3) return at == 0 ? Light : Shadow;
    return place < 0.14f ? Base : place < 0.4f ? Light : place < 0.66f ? Base : place < 0.86f ? Shadow : Deep;
}
}  // namespace

void Canvas::Post(Area area, Ink ink) {
    for (int y = 0; y < area.height; y++)
        for (int x = 0; x < area.width; x++) Put(area.x + x, area.y + y, ink, RoundShade(x, area.width));
}

void Canvas::Bar(Area area, Ink ink) {
    for (int y = 0; y < area.height; y++)
        for (int x = 0; x < area.width; x++) Put(area.x + x, area.y + y, ink, RoundShade(y, area.height));
}

void Canvas::Line(int x1, int y1, int x2, int y2, Ink ink) {
    const int steps = std::max(std::abs(x2 - x1), std::abs(y2 - y1));
    for (int i = 0; i <= steps; i++) {
        const float part = steps ? float(i) / float(steps) : 0;
        Put(int(std::lround(float(x1) + float(x2 - x1) * part)), int(std::lround(float(y1) + float(y2 - y1) * part)),
            ink);
    }
}

void Canvas::Limb(End from, End to, Ink ink) {
    const float dx = float(to.x - from.x), dy = float(to.y - from.y), square = dx * dx + dy * dy;
    const int reach = std::max(from.thickness, to.thickness) / 2 + 1;
    for (int y = std::min(from.y, to.y) - reach; y <= std::max(from.y, to.y) + reach; y++)
        for (int x = std::min(from.x, to.x) - reach; x <= std::max(from.x, to.x) + reach; x++) {
            const float px = float(x - from.x), py = float(y - from.y);
            const float along = square > 0 ? std::clamp((px * dx + py * dy) / square, 0.f, 1.f) : 0;
            const float radius = (float(from.thickness) + float(to.thickness - from.thickness) * along) / 2;
            const float nx = px - dx * along, ny = py - dy * along;
            if (std::hypot(nx, ny) > radius) continue;
            const float light = radius < 1 ? 0 : (-0.6f * nx - 0.8f * ny) / radius;
            Put(x, y, ink, light > 0.45f ? Light : light > -0.35f ? Base : Shadow);
        }
}

void Canvas::Polygon(const std::vector<int>& xy, Ink ink) {
    const std::size_t corners = xy.size() / 2;
    const auto inside = [&](float px, float py) {
        bool in = false;
        for (std::size_t i = 0, j = corners - 1; i < corners; j = i++) {
            const float xi = float(xy[i * 2]), yi = float(xy[i * 2 + 1]), xj = float(xy[j * 2]),
                        yj = float(xy[j * 2 + 1]);
            if ((yi > py) != (yj > py) && px < (xj - xi) * (py - yi) / (yj - yi) + xi) in = !in;
        }
        return in;
    };
    if (corners < 3) return;
    int top = xy[1], bottom = xy[1], left = xy[0], right = xy[0];
    for (std::size_t i = 0; i < corners; i++) {
        left = std::min(left, xy[i * 2]), right = std::max(right, xy[i * 2]);
        top = std::min(top, xy[i * 2 + 1]), bottom = std::max(bottom, xy[i * 2 + 1]);
    }
    for (int y = top; y <= bottom; y++)
        for (int x = left; x <= right; x++) {
            const float px = float(x) + 0.5f, py = float(y) + 0.5f;
            if (!inside(px, py)) continue;
            const bool lit = !inside(px - 1, py) || !inside(px, py - 1),
                       dark = !inside(px + 1, py) || !inside(px, py + 1);
            Put(x, y, ink, lit == dark ? Base : lit ? Light : Shadow);
        }
}

void Canvas::Relief() {
    const Canvas before = *this;
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            if (!before.IsFilled(x, y)) continue;
            const bool lit = !before.IsFilled(x, y - 1) || !before.IsFilled(x - 1, y);
            const bool dark = !before.IsFilled(x, y + 1) || !before.IsFilled(x + 1, y);
            if (lit != dark) Shift(x, y, lit ? 1 : -1);
        }
}

void Canvas::AddOutline() {
    const Canvas before = *this;
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            if (before.IsFilled(x, y)) continue;
            // The rim towards the light is a shade lighter, which keeps outlines gentle.
            constexpr int sides[4][3] = {{0, -1, Outline}, {-1, 0, Outline}, {1, 0, Deep}, {0, 1, Deep}};
            for (const auto& [dx, dy, shade] : sides) {
                const Pixel pixel = before.Get(x + dx, y + dy);
                if (!pixel.ramp || pixel.alpha < 160) continue;
                Put(x, y, {pixel.ramp, shade});
                break;
            }
        }
}

void Canvas::Mirror() {
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width / 2; x++) *At(width - 1 - x, y) = *At(x, y);
}

void Canvas::Turn() {
    const Canvas before = *this;
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) *At(x, y) = before.Get(y, width - 1 - x);
}

bool Canvas::IsFilled(Area area) const {
    for (int y = area.y; y < area.y + area.height; y++)
        for (int x = area.x; x < area.x + area.width; x++)
            if (!IsFilled(x, y)) return false;
    return true;
}

void Canvas::Blit(const Canvas& other, int left, int top) {
    for (int y = 0; y < other.height; y++)
        for (int x = 0; x < other.width; x++) {
            const Pixel pixel = other.Get(x, y);
            Pixel* here = At(left + x, top + y);
            if (here && pixel.ramp) *here = pixel;
        }
}

Area Canvas::Bounds() const {
    int left = width, top = height, right = 0, bottom = 0;
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++)
            if (IsFilled(x, y)) {
                left = std::min(left, x), right = std::max(right, x + 1);
                top = std::min(top, y), bottom = std::max(bottom, y + 1);
            }
    return right > left ? Area{left, top, right - left, bottom - top} : Area{};
}

Canvas Canvas::TakeOut(const Ramp* ramp, const Ramp* instead) {
    Canvas taken(width, height);
    for (std::size_t i = 0; i < pixels.size(); i++)
        if (pixels[i].ramp == ramp) {
            taken.pixels[i] = std::exchange(pixels[i], {});
            taken.pixels[i].ramp = instead;
        }
    return taken;
}

Picture Canvas::ToPicture() const {
    Picture picture(width, height);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            const Pixel pixel = Get(x, y);
            if (!pixel.ramp) continue;
            const Color color = pixel.ramp->shades[std::size_t(pixel.shade)];
            std::uint8_t* to = picture.Pixel(x, y);
            to[0] = color.r, to[1] = color.g, to[2] = color.b, to[3] = pixel.alpha;
        }
    return picture;
}
