#include "Nature.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {
// A rosette of leaves: lit above, with a dark rim where it hangs over the next one.
void Clump(Canvas& canvas, float middleX, float middleY, float radius, Ink ink, int tone, Dice& dice) {
    const float twist = float(dice.Below(628)) / 100;
    for (int y = int(middleY - radius - 2); y <= int(middleY + radius + 2); y++)
        for (int x = int(middleX - radius - 2); x <= int(middleX + radius + 2); x++) {
            const float dx = float(x) + 0.5f - middleX, dy = float(y) + 0.5f - middleY;
            const float lobe = std::sin(std::atan2(dy, dx) * 5 + twist);
            const float away = std::hypot(dx, dy * 1.12f) / (radius + 0.55f * lobe);
            if (away > 1) continue;
            const float light = (-dx * 0.45f - dy) / radius + lobe * 0.12f;
            canvas.Put(x, y, ink, std::max<int>(Deep, tone + (light > 0.3f ? 1 : light < -0.5f ? -1 : 0)));
        }
}
}  // namespace

void Nature::Foliage(Canvas& canvas, Area area, Ink ink, Dice& dice) {
    const float radius = std::clamp(float(std::min(area.width, area.height)) / 4.6f, 2.6f, 5.4f);
    const float halfX = float(area.width) / 2 - radius, halfY = float(area.height) / 2 - radius;
    const int rows = std::max(2, int(std::ceil(halfY * 2 / (radius * 1.15f))) + 1);
    canvas.Disc({area.x + 2, area.y + 2, area.width - 4, area.height - 4}, {ink.ramp, Shadow});
    for (int row = rows - 1; row >= 0; row--) {  // the upper ones lie over the lower
        const float down = float(row) / float(rows - 1) * 2 - 1;
        const float reach = std::sqrt(1 - down * down * 0.86f);
        const int columns = std::max(2, int(std::ceil(halfX * 2 * reach / (radius * 1.5f))) + 1);
        for (int column = columns - 1; column >= 0; column--) {
            const float across = (float(column) / float(columns - 1) * 2 - 1) * reach;
            const float light = -down * 0.8f - across * 0.45f + float(dice.Below(90) - 45) / 100;
            const auto astray = [&] { return float(dice.Below(16) - 8) / 10; };
            const float x = float(area.x) + float(area.width) / 2 + across * halfX + astray();
            const float y = float(area.y) + float(area.height) / 2 + down * halfY + astray();
            Clump(canvas, x, y, radius, ink, light > 0.62f ? Light : light < -0.5f ? Shadow : Base, dice);
        }
    }
}

void Nature::Canopy(Canvas& canvas, int left, int top, Ink ink, int degree) {
    constexpr int size = 50, margin = 9, columns = 4, rows = 6;
    constexpr float across = 32.0f / columns, down = 32.0f / rows, radius = 6.2f, perTile = 0.34f;
    for (int i = 0; i < size * size; i++) {
        const int x = i % size, y = i / size;
        const float fromX = float(x) + 0.5f - size / 2.0f, fromY = float(y) + 0.5f - size / 2.0f;
        const float angle = std::atan2(fromY, fromX);
        if (std::hypot(fromX, fromY) > 22.2f + 1.4f * std::abs(std::sin(angle * 4.5f + 0.6f))) continue;
        // The highest tuft that covers the pixel lies over the others.
        const float inTileX = float(x - margin) + 0.5f, inTileY = float(y - margin) + 0.5f;
        for (int row = -4; row < rows + 5; row++) {
            const float shift = row % 2 ? across / 2 : 0;
            const int column = int(std::floor((inTileX - shift) / across + 0.5f));
            const int number = (row + rows * 4) % rows * columns + (column + columns * 4) % columns;
            Dice dice(std::uint64_t(number) + 40);
            const float astray = float(dice.Below(30) - 15) / 10;
            const float dx = inTileX - (float(column) * across + shift), dy = inTileY - (float(row) * down + astray);
            const float lobe = 0.9f * std::sin(std::atan2(dy, dx) * 5 + float(number));
            if (std::hypot(dx, dy * 1.1f) > radius + lobe) continue;
            const float day = std::max(2.1f, 4.4f - perTile * (float(degree) + (inTileX + inTileY) / 32));
            const float light = day + (-dx * 0.5f - dy) / radius * 1.15f + float(dice.Below(90) - 45) / 100;
            canvas.Put(left + x, top + y, ink, std::clamp(int(light), int(Deep), int(Shine)));
            break;
        }
    }
}

void Nature::Blades(Canvas& canvas, Area area, Ink ink, Dice& dice) {
    for (const int tone : {Shadow, Base, Light})  // from the back to the front
        for (int root = 2 + dice.Below(3); root < area.width - 2; root += 3 + dice.Below(3 + tone)) {
            const int height = area.height * (55 + dice.Below(45)) / 100 * (7 - tone) / 5;
            const float lean = float(dice.Below(70) - 35) / 100 * float(height);
            for (int up = 0; up < height; up++) {
                const float part = float(up) / float(height);
                const int x = area.x + root + int(std::lround(lean * part * part)), y = area.y + area.height - 1 - up;
                canvas.Put(x, y, ink, part > 0.7f ? tone + 1 : tone);
                if (part < 0.55f) canvas.Put(x + 1, y, ink, tone - 1);
            }
        }
}

void Nature::Turf(Canvas& canvas, int ground, Ink ink, Dice& dice) {
    constexpr int fringe[32] = {6,  7,  8, 9, 9, 8, 6, 5, 6, 7, 7, 6, 5, 6, 8, 9,
                                10, 10, 9, 7, 6, 5, 6, 7, 8, 8, 7, 5, 6, 7, 6, 5};
    constexpr int tips[32] = {0, 1, 0, 0, 2, 3, 1, 0, 0, 0, 1, 0, 0, 1, 2, 0,
                              0, 0, 0, 2, 1, 3, 0, 0, 0, 1, 0, 0, 2, 1, 0, 0};
    for (int x = 0; x < canvas.width; x++) {
        const int depth = fringe[x % 32], lit = 2 + (depth > 7) + dice.Chance(25);
        for (int y = -std::min(ground, tips[x % 32]); y < depth; y++) {
            const int shade = y == 0 && tips[x % 32] == 0 ? Shine : y < lit ? Light : y < depth - 2 ? Base : Shadow;
            canvas.Put(x, ground + y, ink, shade);
        }
        canvas.Shift(x, ground + depth, -2);  // its shadow on the earth
        canvas.Shift(x, ground + depth + 1, -1);
    }
}

void Nature::Bark(Canvas& canvas, Area area, Ink ink, Dice& dice) {
    for (int x = 1; x < area.width - 1; x += 2 + dice.Below(2)) {
        const int top = dice.Below(area.height), length = area.height / 3 + dice.Below(area.height / 3);
        for (int along = 0; along < length; along++) {  // trunks are stacked, so a furrow continues at the top
            const int px = area.x + x + (along > length * 2 / 3), py = area.y + (top + along) % area.height;
            if (canvas.Get(px, py).ramp == ink.ramp) canvas.Shift(px, py, -1);
        }
    }
}

void Nature::Boulder(Canvas& canvas, Area area, Ink ink, Dice& dice) {
    constexpr int faces = 7;
    constexpr float sector = 2 * std::numbers::pi_v<float> / faces;
    const float twist = float(dice.Below(90)) / 100;
    for (int y = 0; y < area.height; y++)
        for (int x = 0; x < area.width; x++) {
            const float dx = (float(x) + 0.5f) / float(area.width) * 2 - 1;
            const float dy = (float(y) + 0.5f) / float(area.height) * 2 - 1;
            const float facing = std::round((std::atan2(dy, dx) - twist) / sector) * sector + twist;
            const float outX = std::cos(facing), outY = std::sin(facing);
            if (dx * outX + dy * outY > 0.92f) continue;
            const bool isFront = (dx + 0.1f) * outX + (dy + 0.1f) * outY < 0.42f;
            const float light = -outX * 0.6f - outY * 0.8f;
            canvas.Put(area.x + x, area.y + y, ink,
                       isFront          ? Base
                       : light > 0.3f   ? Light
                       : light > -0.25f ? Base
                       : light > -0.85f ? Shadow
                                        : Deep);
        }
}

void Nature::Jewel(Canvas& canvas, Area area, Ink ink) {
    const int girdle = area.height / 3;
    const float half = float(area.width) / 2;
    for (int y = 0; y < area.height; y++) {
        const float reach =
            y <= girdle ? half - float(girdle - y) : half * float(area.height - y) / float(area.height - girdle);
        for (int x = 0; x < area.width; x++) {
            const float across = (float(x) + 0.5f - half) / reach;
            if (std::abs(across) > 1.05f) continue;
            const int side = across < -0.36f ? 1 : across > 0.36f ? -1 : 0;
            canvas.Put(area.x + x, area.y + y, ink, (y <= girdle - 1 ? Light : Base) + side);
        }
    }
}
