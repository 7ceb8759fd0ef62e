#include "Turning.h"

#include <cmath>
#include <numbers>

namespace {
void Copy(Canvas& to, int x, int y, const Pixel& pixel) {
    to.Clear(x, y);
    if (pixel.ramp) to.Put(x, y, {pixel.ramp, pixel.shade, pixel.alpha});
}

template <class Source>  // (x, y) -> the pixel that moves there
void Rearrange(Canvas& canvas, Area area, const Source& source) {
    const Canvas before = canvas;
    for (int y = area.y; y < area.y + area.height; y++)
        for (int x = area.x; x < area.x + area.width; x++) Copy(canvas, x, y, source(before, x, y));
}
}  // namespace

void Turning::Flip(Canvas& canvas) {
    Rearrange(canvas, {0, 0, canvas.width, canvas.height},
              [](const Canvas& c, int x, int y) { return c.Get(c.width - 1 - x, y); });
}

void Turning::Upend(Canvas& canvas) {
    Rearrange(canvas, {0, 0, canvas.width, canvas.height},
              [](const Canvas& c, int x, int y) { return c.Get(x, c.height - 1 - y); });
}

void Turning::Lean(Canvas& canvas, int pixels) {
    Rearrange(canvas, {0, 0, canvas.width, canvas.height},
              [&](const Canvas& c, int x, int y) { return c.Get(x - (c.height - 1 - y) * pixels / c.height, y); });
}

void Turning::RepeatRows(Canvas& canvas, int from, int height, int top, int bottom) {
    Rearrange(canvas, {0, top, canvas.width, bottom - top},
              [&](const Canvas& c, int x, int y) { return c.Get(x, from + (y + 32 * height - from) % height); });
}

void Turning::RepeatColumns(Canvas& canvas, int from, int width, int left, int right) {
    Rearrange(canvas, {left, 0, right - left, canvas.height},
              [&](const Canvas& c, int x, int y) { return c.Get(from + (x + 32 * width - from) % width, y); });
}

void Turning::Bend(Canvas& canvas) {
    Rearrange(canvas, {0, 0, canvas.width, canvas.height}, [](const Canvas& c, int x, int y) {
        const float across = float(x) + 0.5f, up = float(c.height - y) - 0.5f;
        const float along = std::atan2(across, up) / (std::numbers::pi_v<float> / 2);
        return c.Get(int(along * float(c.width)), c.height - 1 - int(std::hypot(across, up)));
    });
}
