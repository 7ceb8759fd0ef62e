#include "Motion.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
constexpr float turn = 2 * std::numbers::pi_v<float>;

struct Place {
    float x, y;
};

// Each pixel of the area shows the one that `source` names for its middle.
template <class Source>
void Redraw(Canvas& canvas, Area area, const Source& source) {
    const Canvas before = canvas;
    for (int y = area.y; y < area.y + area.height; y++)
        for (int x = area.x; x < area.x + area.width; x++) {
            const Place from = source(Place{float(x) + 0.5f, float(y) + 0.5f});
            const Pixel pixel = before.Get(int(std::floor(from.x)), int(std::floor(from.y)));
            canvas.Clear(x, y);
            canvas.Put(x, y, {pixel.ramp, pixel.shade, pixel.alpha});
        }
}

Area Whole(const Canvas& canvas) { return {0, 0, canvas.width, canvas.height}; }
}  // namespace

// A drop of heat, through which waves rise: they bend it and tear tongues from its tip.
void Motion::Flame(Canvas& canvas, Area area, Ink outer, Ink inner, float phase) {
    const float time = phase * turn, tongues = std::max(1.0f, float(area.width) / 7);
    for (int y = 0; y < area.height; y++)
        for (int x = 0; x < area.width; x++) {
            const float up = 1 - (float(y) + 0.5f) / float(area.height);
            const float bend = 0.38f * up * std::sin(up * 5 - time);
            const float across = (float(x) + 0.5f) / float(area.width) * 2 - 1 + bend;
            const float width = std::min(1.0f, 0.72f + up * 1.4f);
            const float lick = std::sin(across * tongues * 3.3f + std::sin(time) * 1.5f) * std::sin(up * 4 - time + 1);
            const float heat = 1 - up * (0.98f + 0.2f * lick) - std::pow(std::abs(across) / width, 1.6f);
            if (heat <= 0.02f) continue;
            const int px = area.x + x, py = area.y + y;
            if (heat > 0.45f)
                canvas.Put(px, py, inner, heat > 0.68f ? Shine : Light);
            else
                canvas.Put(px, py, outer, heat > 0.22f ? Light : Base);
        }
}

void Motion::Vortex(Canvas& canvas, Area area, Ink arms, Ink depth, float phase) {
    for (int y = 0; y < area.height; y++)
        for (int x = 0; x < area.width; x++) {
            const float dx = (float(x) + 0.5f) / float(area.width) * 2 - 1;
            const float dy = (float(y) + 0.5f) / float(area.height) * 2 - 1;
            const float away = std::hypot(dx, dy);
            if (away > 1.02f) continue;
            const float light =
                0.3f * std::sin(3 * std::atan2(dy, dx) + away * 8 + phase * turn) + 1.05f - away * 0.85f;
            const int px = area.x + x, py = area.y + y;
            if (light > 0.52f)
                canvas.Put(px, py, arms, light > 0.92f ? Shine : light > 0.72f ? Light : Base);
            else
                canvas.Put(px, py, depth, light > 0.3f ? Base : light > 0.05f ? Shadow : Deep);
        }
}

void Motion::Stretch(Canvas& canvas, float across, float up) {
    const Area drawn = canvas.Bounds();
    const float middle = float(canvas.width) / 2, ground = float(drawn.y + drawn.height);
    Redraw(canvas, Whole(canvas), [&](Place to) {
        return Place{middle + (to.x - middle) / across, ground + (to.y - ground) / up};
    });
}

void Motion::Lean(Canvas& canvas, int pixels) {
    const Area drawn = canvas.Bounds();
    Redraw(canvas, Whole(canvas), [&](Place to) {
        const float height = 1 - (to.y - float(drawn.y)) / float(std::max(1, drawn.height));
        return Place{to.x - float(pixels) * height, to.y};
    });
}

void Motion::Spin(Canvas& canvas, Area disc, float degrees) {
    const float radius = float(disc.width) / 2, c = std::cos(degrees / 360 * turn), s = std::sin(degrees / 360 * turn);
    const Place middle{float(disc.x) + radius, float(disc.y) + radius};
    Redraw(canvas, disc, [&](Place to) {
        const float dx = to.x - middle.x, dy = to.y - middle.y;
        return std::hypot(dx, dy) > radius ? to : Place{middle.x + dx * c + dy * s, middle.y - dx * s + dy * c};
    });
}

void Motion::Roll(Canvas& canvas, Area area, int down) {
    Redraw(canvas, area, [&](Place to) {
        const int row = (int(to.y) - area.y - down) % area.height;
        return Place{to.x, float(area.y + (row + area.height) % area.height)};
    });
}

// The picture disappears in flakes, from the top.
void Motion::Crumble(Canvas& canvas, int percent, std::uint32_t seed) {
    const Area drawn = canvas.Bounds();
    for (int y = drawn.y; y < drawn.y + drawn.height; y++)
        for (int x = drawn.x; x < drawn.x + drawn.width; x++) {
            const int flake = Dice(seed + std::uint32_t(x / 2 * 131 + y / 2 * 17)).Below(100);
            const int height = 100 - 100 * (y - drawn.y) / drawn.height;
            if ((flake + 100 - height) / 2 < percent) canvas.Clear(x, y);
        }
}

Picture Motion::Glow(int size, Ink ink) {
    const Color color = ink.ramp->shades[std::size_t(ink.shade < 0 ? Base : ink.shade)];
    Picture glow(size, size);
    const float radius = float(size) / 2;
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++) {
            const float near =
                std::max(0.0f, 1 - std::hypot(float(x) + 0.5f - radius, float(y) + 0.5f - radius) / radius);
            std::uint8_t* pixel = glow.Pixel(x, y);
            pixel[0] = color.r, pixel[1] = color.g, pixel[2] = color.b;
            pixel[3] = std::uint8_t(0.6f * float(ink.alpha) * near * near * (3 - 2 * near));
        }
    return glow;
}
