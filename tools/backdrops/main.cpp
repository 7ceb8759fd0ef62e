// Draws the landscapes behind the worlds: backdrops OUTPUT
// Each has a sky, something that floats in it, and three ranges of hills with things on them. The sides of every
// picture fit together; its lowest row continues downward, its highest one upward.
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fmt/format.h>
#include <functional>
#include <numbers>
#include <random>

#include "base/Files.h"
#include "base/Vectors.h"
#include "engine/draw/Picture.h"

namespace {
constexpr int width = 512;  // of everything that is not plain sky

enum class Thing { None, Pine, Tree, Cactus, Ice, Grave, DeadTree, House, Lolly, Spire, Rock, Mountain };
enum class Sky { Clouds, Stars, Moon, Sun, Planet, Embers };

struct Range {
    Color color;
    Thing thing;
    int count;  // of things across the picture
};
struct Landscape {
    const char* name;
    Color high, low;  // the sky's colours
    Sky sky;
    float steepness;  // of the hills
    Range far, middle, near;
};

constexpr Color C(int rgb) { return Color::FromBytes(rgb >> 16, rgb >> 8 & 255, rgb & 255); }

constexpr Landscape landscapes[] = {
    {"Forest",
     C(0x7ec8e8),
     C(0xd8f0e4),
     Sky::Clouds,
     1,
     {C(0x9ccfcc), Thing::Mountain, 4},
     {C(0x6fb08a), Thing::Pine, 26},
     {C(0x4a8a5c), Thing::Tree, 12}},
    {"Night",
     C(0x181a3a),
     C(0x3a4272),
     Sky::Moon,
     1,
     {C(0x2f3a66), Thing::Mountain, 4},
     {C(0x26305a), Thing::Pine, 26},
     {C(0x1b2446), Thing::Tree, 12}},
    {"Evening",
     C(0x2a2358),
     C(0xf59a6c),
     Sky::Stars,
     1,
     {C(0xa65a86), Thing::None, 0},
     {C(0x6c3f78), Thing::Pine, 26},
     {C(0x45295c), Thing::Tree, 12}},
    {"Space",
     C(0x0b0a1a),
     C(0x241a3e),
     Sky::Planet,
     1.6f,
     {C(0x2c2448), Thing::Rock, 9},
     {C(0x221c3a), Thing::Rock, 7},
     {C(0x18142c), Thing::Rock, 6}},
    {"Desert",
     C(0xf6ce8c),
     C(0xfdeec2),
     Sky::Sun,
     0.7f,
     {C(0xeac088), Thing::Spire, 5},
     {C(0xdca468), Thing::None, 0},
     {C(0xc4854e), Thing::Cactus, 9}},
    {"Ice",
     C(0xbee2f0),
     C(0xf0fafc),
     Sky::Clouds,
     1.8f,
     {C(0xb4d4ea), Thing::Mountain, 6},
     {C(0xa2cbe2), Thing::Ice, 14},
     {C(0x7fb0d0), Thing::Pine, 14}},
    {"Star",
     C(0x120e2c),
     C(0x4a2a6a),
     Sky::Stars,
     1,
     {C(0x3a2a62), Thing::None, 0},
     {C(0x2c204e), Thing::Spire, 7},
     {C(0x1e163a), Thing::Rock, 8}},
    {"Candy",
     C(0xfabeda),
     C(0xfff0e0),
     Sky::Clouds,
     0.8f,
     {C(0xf6c6dc), Thing::None, 0},
     {C(0xe8a0c4), Thing::Lolly, 12},
     {C(0xb884cc), Thing::Lolly, 8}},
    {"HalloweenTower",
     C(0x341a42),
     C(0xd07a3a),
     Sky::Moon,
     1.4f,
     {C(0x6a3a4e), Thing::House, 5},
     {C(0x4a2844), Thing::DeadTree, 9},
     {C(0x2c1a34), Thing::Grave, 12}},
    {"Cemetery",
     C(0x2c2e46),
     C(0x7a86a0),
     Sky::Moon,
     0.8f,
     {C(0x5c6680), Thing::None, 0},
     {C(0x444c68), Thing::DeadTree, 8},
     {C(0x2c3048), Thing::Grave, 14}},
    {"Nether",
     C(0x3a1014),
     C(0xa8341e),
     Sky::Embers,
     2,
     {C(0x74261e), Thing::Spire, 9},
     {C(0x54181c), Thing::Spire, 8},
     {C(0x340f16), Thing::Rock, 8}},
    {"City",
     C(0x96b4ce),
     C(0xf2dcc4),
     Sky::Clouds,
     0.2f,
     {C(0xa8b4c8), Thing::House, 24},
     {C(0x7f8ca8), Thing::House, 18},
     {C(0x596482), Thing::House, 12}},
    {"BlueSky",
     C(0x5cb0f0),
     C(0xc8ecff),
     Sky::Clouds,
     0.5f,
     {C(0xb6dcf2), Thing::None, 0},
     {C(0x94c8ea), Thing::None, 0},
     {C(0x74b04e), Thing::Tree, 7}},
    {"JetRace",
     C(0x1e183e),
     C(0xd0487a),
     Sky::Stars,
     0.3f,
     {C(0x5a2c62), Thing::House, 26},
     {C(0x3e2252), Thing::House, 18},
     {C(0x28183e), Thing::Spire, 9}},
};

class Painter {
public:
    Picture picture;
    std::mt19937 random;

    Painter(int w, int h, unsigned seed) : picture(w, h), random(seed) {}

    int Below(int limit) { return int(random() % unsigned(std::max(1, limit))); }
    // Coordinates count from the lower left corner; whatever leaves on one side comes back on the other.
    void Put(int x, int y, Color color) {
        if (y < 0 || y >= picture.height) return;
        x = (x % picture.width + picture.width) % picture.width;
        std::uint8_t* pixel = picture.Pixel(x, picture.height - 1 - y);
        const float channels[] = {color.r, color.g, color.b, color.a};
        for (int i = 0; i < 4; i++) pixel[i] = std::uint8_t(std::clamp(channels[i], 0.0f, 1.0f) * 255 + 0.5f);
    }
    void Box(int x, int y, int w, int h, Color color) {
        for (int i = 0; i < w; i++)
            for (int k = 0; k < h; k++) Put(x + i, y + k, color);
    }
    // Lit from the upper left.
    void Ball(float x, float y, float across, float up, Color color) {
        for (int i = int(-across); i <= int(across); i++)
            for (int k = int(-up); k <= int(up); k++) {
                const float dx = float(i) / across, dy = float(k) / up;
                if (dx * dx + dy * dy > 1) continue;
                const float fromLight = std::hypot(dx + 0.25f, dy - 0.35f);
                Put(int(x) + i, int(y) + k,
                    fromLight < 0.55f   ? Lighter(color, 0.1f)
                    : fromLight > 1.08f ? Lighter(color, -0.12f)
                                        : color);
            }
    }
    static Color Lighter(Color color, float by) {
        const Color to = by > 0 ? Color{1, 1, 0.92f} : Color{0.08f, 0.06f, 0.18f};
        return Lerp(color, to, std::abs(by)).WithAlpha(color.a);
    }
};

bool Dither(int x, int y, float share) {
    constexpr int order[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    return share * 16 > float(order[y & 3][x & 3]);
}

Picture DrawSky(const Landscape& land) {
    constexpr int bands = 9, height = 360;
    Painter paint(16, height, 1);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < 16; x++) {
            const float place = float(y) / height * (bands - 1), share = place - std::floor(place);
            const float band = std::floor(place) + (share > 0.6f && Dither(x, y, (share - 0.6f) * 2.5f) ? 1.0f : 0.0f);
            paint.Put(x, y, Lerp(land.low, land.high, band / (bands - 1)));
        }
    return paint.picture;
}

Picture DrawFloating(const Landscape& land, unsigned seed) {
    constexpr int height = 190;
    Painter paint(width, height, seed);
    const Color glow = Painter::Lighter(land.low, 0.6f);
    const auto stars = [&](int count) {
        for (int i = 0; i < count; i++) {
            const int x = paint.Below(width), y = paint.Below(height);
            paint.Put(x, y, glow.WithAlpha(float(40 + paint.Below(60)) / 100));
            if (i % 9) continue;
            for (const auto& [dx, dy] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}})
                paint.Put(x + dx, y + dy, glow.WithAlpha(0.4f));
        }
    };
    const auto clouds = [&](int count, float alpha) {
        const Color white = Lerp(land.low, Color::white, 0.75f).WithAlpha(alpha);
        for (int i = 0; i < count; i++) {
            const int x = i * width / count + paint.Below(40), y = 30 + paint.Below(height - 70),
                      puffs = 3 + paint.Below(4);
            for (int k = 0; k < puffs; k++) {
                const float size = float(8 + paint.Below(9)) * (k == 0 || k + 1 == puffs ? 0.6f : 1.0f);
                paint.Ball(float(x + k * 13), float(y) + size * 0.4f, size * 1.4f, size, white);
            }
            for (int dx = -20; dx < puffs * 13 + 20; dx++)  // a flat underside
                for (int dy = 1; dy < 24; dy++) paint.Put(x + dx, y - dy, Color::clear);
        }
    };
    switch (land.sky) {
        case Sky::Clouds: clouds(6, 0.9f); break;
        case Sky::Sun:
            for (int size = 26; size > 18; size -= 4)
                for (int x = -size; x <= size; x++)
                    for (int y = -size; y <= size; y++)
                        if (x * x + y * y <= size * size)
                            paint.Put(370 + x, 84 + y, C(size > 22 ? 0xfde7a8 : 0xfff8d8));
            clouds(2, 0.5f);
            break;
        case Sky::Moon:
            stars(120);
            paint.Ball(390, 90, 19, 19, C(0xf2ecd0));
            for (const auto& [x, y, size] : {std::tuple(384, 96, 4), {396, 84, 5}, {388, 80, 2}})
                paint.Ball(float(x), float(y), float(size), float(size), C(0xd8cfae));
            break;
        case Sky::Planet:
            stars(260);
            paint.Ball(120, 80, 34, 34, C(0x8a5cb8));
            for (int x = -52; x <= 52; x++)
                for (int ring = 0; ring < 3; ring++)
                    if (std::abs(x) > 33 || ring == 0) paint.Put(120 + x, 80 + x / 5 - ring, C(0xd9b4ec));
            paint.Ball(400, 60, 9, 9, C(0x5aa0b0));
            break;
        case Sky::Stars: stars(260); break;
        case Sky::Embers:
            for (int i = 0; i < 120; i++)
                paint.Box(paint.Below(width), paint.Below(height), 1 + i % 2, 1 + i % 2,
                          C(i % 3 ? 0xff8a3a : 0xffd070).WithAlpha(0.7f));
            break;
    }
    return paint.picture;
}

// One thing of a range, and where it stands.
struct ThingPainter {
    Painter& paint;
    int x, ground;
    Color color;
    float size;
    Color dark = Painter::Lighter(color, -0.18f), light = Painter::Lighter(color, 0.12f);

    void Draw(Thing thing) const {
        static constexpr std::pair<Thing, void (ThingPainter::*)() const> drawings[] = {
            {Thing::Pine, &ThingPainter::DrawPine},         {Thing::Tree, &ThingPainter::DrawTree},
            {Thing::Cactus, &ThingPainter::DrawCactus},     {Thing::Ice, &ThingPainter::DrawSpire},
            {Thing::Spire, &ThingPainter::DrawSpire},       {Thing::Rock, &ThingPainter::DrawRock},
            {Thing::Mountain, &ThingPainter::DrawMountain}, {Thing::Grave, &ThingPainter::DrawGrave},
            {Thing::DeadTree, &ThingPainter::DrawDeadTree}, {Thing::House, &ThingPainter::DrawHouse},
            {Thing::Lolly, &ThingPainter::DrawLolly}};
        for (const auto& [kind, draw] : drawings)
            if (kind == thing) (this->*draw)();
    }

private:
    int Scaled(float length) const { return std::max(1, int(length * size)); }
    // With a random addition of up to `span`.
    int Scaled(float length, int span) const { return Scaled(length + float(paint.Below(span))); }

    void DrawPine() const {
        const int height = Scaled(26, 16);
        paint.Box(x, ground - 2, 2, 6, dark);
        for (int y = 0; y < height; y++) {
            const int half = (height - y) / 4 + (height - y) % 7 / 2;  // steps of branches
            for (int dx = -half; dx <= half; dx++)
                paint.Put(x + dx, ground + 3 + y, dx < -half / 3 ? light : dx > half / 2 ? dark : color);
        }
    }
    void DrawTree() const {
        const float crown = float(Scaled(11, 7));
        const int trunk = Scaled(14);
        paint.Box(x - 2, ground - 2, 4, trunk + 4, dark);
        // Boughs from the lowest to the highest: distance to the side, height, and size, in radii of the crown.
        constexpr float boughs[][3] = {{0.8f, 0.35f, 0.55f}, {-0.8f, 0.3f, 0.55f}, {0, 0.3f, 0.6f},
                                       {0.5f, 0.95f, 0.6f},  {-0.5f, 0.9f, 0.62f}, {0, 1.4f, 0.6f}};
        for (const auto& [aside, up, radius] : boughs)
            paint.Ball(float(x + paint.Below(3)) + crown * aside, float(ground + trunk) + crown * up, crown * radius,
                       crown * radius * 0.88f, Painter::Lighter(color, up * 0.09f));
    }
    void DrawCactus() const {
        const int height = Scaled(18, 12);
        paint.Box(x, ground - 2, 5, height, color);
        paint.Box(x, ground - 2, 1, height, light);
        paint.Box(x - 6, ground + height / 3, 6, 3, color);
        paint.Box(x - 6, ground + height / 3, 3, height / 3, color);
        paint.Box(x + 5, ground + height / 2, 6, 3, dark);
        paint.Box(x + 8, ground + height / 2, 3, height / 4, dark);
    }
    void DrawPeak(int height, int half) const {
        for (int y = -3; y < height; y++) {
            const int here = half * (height - y) / (height + 3) + (y % 5 == 0);
            for (int dx = -here; dx <= here; dx++)
                paint.Put(x + dx, ground + y, dx < 0 ? light : dx > here / 2 ? dark : color);
        }
    }
    void DrawSpire() const { DrawPeak(Scaled(22, 22), Scaled(7)); }
    void DrawRock() const { DrawPeak(Scaled(9), Scaled(11)); }
    void DrawMountain() const {
        const int height = 48 + paint.Below(30);
        const Color snow = Lerp(color, Color::white, color.g * 0.85f);
        int left = 0, right = 0, ridge = 0;
        for (int down = 0; down < height + 20; down++) {
            left -= paint.Below(3) + (down % 4 == 0), right += paint.Below(3) + (down % 3 == 0);
            ridge += paint.Below(3) - 1 + (down % 5 == 0);
            for (int dx = left; dx <= right; dx++) {
                const bool isWhite = down < height / 4 + std::abs((dx + 1000) % 10 - 5);
                const Color face = isWhite ? snow : color;
                paint.Put(x + dx, ground + height - down, dx > ridge ? Painter::Lighter(face, -0.09f) : face);
            }
        }
    }
    void DrawGrave() const {
        const int height = Scaled(9, 5);
        if (paint.Below(3) == 0) {
            paint.Box(x, ground - 2, 3, height + 5, color);
            paint.Box(x - 3, ground + height - 3, 9, 3, color);
        } else {
            paint.Box(x - 4, ground - 2, 9, height, color);
            paint.Ball(float(x), float(ground + height - 3), 4, 4, color);
            paint.Box(x - 4, ground - 2, 1, height, light);
        }
    }
    void DrawDeadTree() const {
        const int height = Scaled(28, 12);
        paint.Box(x, ground - 2, 3, height, color);
        for (int branch = 0; branch < 4; branch++) {
            const int from = ground + height / 3 + branch * height / 6, side = branch % 2 ? 1 : -1;
            for (int step = 0; step < height / 3; step++)
                paint.Box(x + 1 + side * step, from + step * 2 / 3, 2, 1, color);
        }
    }
    void DrawHouse() const {
        const int w = Scaled(16, 14), height = Scaled(26, 60);
        paint.Box(x, ground - 20, w, height + 20, color);
        paint.Box(x, ground - 20, 2, height + 20, light);
        paint.Box(x + w - 3, ground - 20, 3, height + 20, dark);
        if (paint.Below(3) == 0) paint.Box(x + w / 2, ground + height, 1, 8, dark);
        const Color lit = Painter::Lighter(C(0xffd27a), 0.1f);
        for (int wx = 4; wx + 3 < w; wx += 5)
            for (int wy = 4; wy + 4 < height; wy += 7)
                paint.Box(x + wx, ground + wy, 2, 3, paint.Below(4) ? dark : lit);
    }
    void DrawLolly() const {
        const int height = Scaled(20, 12);
        const float ball = float(Scaled(8, 4));
        paint.Box(x, ground - 2, 2, height, C(0xfff6ee));
        paint.Ball(float(x), float(ground + height), ball, ball, C(paint.Below(2) ? 0xf27ba6 : 0x8fd8d0));
        for (float turn = 0; turn < 12; turn += 0.08f)  // a spiral
            paint.Put(int(float(x) + std::cos(turn) * turn * ball / 13),
                      int(float(ground + height) + std::sin(turn) * turn * ball / 13), C(0xfff6ee));
    }
};

// Grass, ripples or cracks in the open ground: short strokes, smaller and closer together toward the horizon.
void DrawGround(Painter& paint, const Range& range, const std::function<int(int)>& line, int ground) {
    const bool isMeadow = range.thing == Thing::Tree || range.thing == Thing::Pine;
    for (int i = 0; i < 420; i++) {
        const int x = paint.Below(width), below = 4 + paint.Below(ground) * paint.Below(ground) / ground;
        const int y = line(x) - below, length = 1 + below / 14 + paint.Below(3);
        const Color stroke = Painter::Lighter(range.color, paint.Below(3) ? -0.13f : 0.1f);
        if (y < 2) continue;
        if (isMeadow && below > 16 && i % 3 == 0) {
            paint.Box(x, y, 1, 2 + below / 40, stroke);
            paint.Box(x - 2, y + 1, 1, 2 + below / 50, stroke);
            paint.Box(x + 2, y + 1, 1, 1 + below / 50, stroke);
            if (i % 21 == 0) paint.Box(x, y + 2 + below / 40, 2, 2, Lerp(range.color, Color::white, 0.45f));
        } else {
            paint.Box(x, y, length, 1, stroke);
        }
    }
}

// A line whose ends meet: waves that fit the width a whole number of times.
std::function<int(int)> DrawLine(Painter& paint, int middle, float steepness) {
    std::array<float, 6> phases;
    for (float& phase : phases) phase = float(paint.Below(628)) / 100;
    return [=](int x) {
        float sum = 0;
        for (std::size_t wave = 0; wave < phases.size(); wave++)
            sum += std::sin(float(x) / width * 2 * std::numbers::pi_v<float> * float(wave + 1) + phases[wave]) /
                   float(wave + 1);
        return middle + int(sum * steepness);
    };
}

// The open ground comes nearer in folds, each a little darker than the last, with a few things on its crest.
void DrawFolds(Painter& paint, const Landscape& land, const Range& range, int ground) {
    int fold = 0;
    for (const float share : {0.68f, 0.36f}) {
        const float nearness = 0.06f * float(++fold);
        const Color color = Painter::Lighter(range.color, -nearness);
        const auto crest = DrawLine(paint, int(float(ground) * share), 5 * land.steepness);
        const int things = range.thing == Thing::None ? 0 : range.thing == Thing::House ? 0 : 3 - fold;
        for (int i = 0; i < things; i++) {
            const int x = i * width / things + paint.Below(width / things);
            ThingPainter{paint, x, crest(x), Painter::Lighter(color, -0.05f), 1.15f + 0.15f * float(fold)}.Draw(
                range.thing);
        }
        for (int x = 0; x < width; x++)
            for (int y = 1, top = crest(x); y <= top; y++) {
                const int below = top - y;
                paint.Put(x, y,
                          below < 2                                          ? Painter::Lighter(color, 0.1f)
                          : below < 9 && Dither(x, y, float(9 - below) / 14) ? Painter::Lighter(color, 0.05f)
                                                                             : color);
            }
    }
}

// Flowers grow in patches.
void DrawFlowers(Painter& paint, const Range& range, int ground) {
    constexpr int petals[] = {0xffffff, 0xffd86a, 0xff9ac0, 0xb8a8ff};
    for (int patch = 0; patch < 16; patch++) {
        const int x = paint.Below(width), y = 8 + paint.Below(ground - 30);
        const Color color = Lerp(range.color, C(petals[patch % 4]), 0.55f);
        for (int i = 0; i < 9; i++) {
            const int px = x + paint.Below(26) - paint.Below(26), py = y + paint.Below(9);
            paint.Box(px, py - 2, 1, 2, Painter::Lighter(range.color, -0.2f));
            paint.Box(px, py, 2, 2, color);
        }
    }
}

Picture DrawRange(const Landscape& land, const Range& range, float size, unsigned seed, int ground = 34) {
    Painter paint(width, ground + 116, seed);
    const auto line = DrawLine(paint, ground, 11 * land.steepness);
    for (int i = 0; i < range.count; i++) {
        const int x = i * width / range.count + paint.Below(width / range.count);
        ThingPainter{paint, x, line(x), range.color, size}.Draw(range.thing);
    }
    const Color light = Painter::Lighter(range.color, 0.16f), dark = Painter::Lighter(range.color, -0.1f);
    for (int x = 0; x < width; x++) {
        const int top = std::max(1, line(x));
        for (int y = 0; y <= top; y++) {
            const int below = top - y;
            const bool isDark = y == 0 || (below > 14 && Dither(x, y, float(below - 14) / 24));
            paint.Put(x, y, below < 2 && y > 0 ? light : isDark ? dark : range.color);
        }
    }
    if (ground > 34) {
        DrawFolds(paint, land, range, ground);
        DrawGround(paint, range, line, ground);
        if (range.thing == Thing::Tree && land.sky == Sky::Clouds) DrawFlowers(paint, range, ground);
    }
    return paint.picture;
}
}  // namespace

int main(int count, char** arguments) {
    if (count != 2) return std::fprintf(stderr, "usage: backdrops OUTPUT\n"), 2;
    const std::filesystem::path output = arguments[1];
    std::string pivots;
    bool done = true;
    unsigned seed = 7;
    for (const Landscape& land : landscapes) {
        const auto save = [&](int layer, const Picture& picture, int pivot) {
            const std::string name = fmt::format("backdrops/{}Background.{}", land.name, layer);
            pivots += fmt::format("{} 0 {}\n", name, pivot);
            done = SavePng(picture, output / (name + ".png")) && done;
        };
        // How far below the middle of the view each begins.
        save(4, DrawSky(land), 120);
        save(3, DrawFloating(land, seed++), -30);
        save(2, DrawRange(land, land.far, 0.6f, seed++), 0);
        save(1, DrawRange(land, land.middle, 0.8f, seed++), 32);
        save(0, DrawRange(land, land.near, 1, seed++, 134), 166);
    }
    return done && WriteFile(output / "pivots.txt", pivots) ? 0 : 1;
}
