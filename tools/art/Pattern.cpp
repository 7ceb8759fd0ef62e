#include "Pattern.h"

#include <cmath>
#include <map>
#include <string>

namespace {
constexpr int size = 32;
thread_local int tilesAcross = 1;  // until stones and noise repeat

int Wrap(int value, int limit) { return ((value % limit) + limit) % limit; }

std::uint32_t Scatter(int x, int y, std::uint32_t seed) {
    std::uint32_t h = std::uint32_t(x) * 0x85ebca6bu ^ std::uint32_t(y) * 0xc2b2ae35u ^ (seed + 1) * 0x27d4eb2fu;
    h ^= h >> 15, h *= 0x2c1b3c6du, h ^= h >> 12, h *= 0x297a2d39u;
    return h ^ h >> 15;
}
float Part(int x, int y, std::uint32_t seed) { return float(Scatter(x, y, seed) & 0xffff) / 65535.f; }

// Smooth noise from 0 to 1 with so many bumps along the tile's side.
float Noise(int x, int y, int bumps, std::uint32_t seed) {
    const float fx = float(x) * float(bumps) / size, fy = float(y) * float(bumps) / size;
    const int x0 = int(std::floor(fx)), y0 = int(std::floor(fy));
    const auto at = [&](int i, int j) {
        return Part(Wrap(i, bumps * tilesAcross), Wrap(j, bumps * tilesAcross), seed);
    };
    const auto soft = [](float t) { return t * t * (3 - 2 * t); };
    const float u = soft(fx - float(x0)), v = soft(fy - float(y0));
    const float top = at(x0, y0) * (1 - u) + at(x0 + 1, y0) * u,
                low = at(x0, y0 + 1) * (1 - u) + at(x0 + 1, y0 + 1) * u;
    return top * (1 - v) + low * v;
}

// The nearest of the points scattered one to a cell: stones, scales, leaves.
struct Cell {
    float edge;    // how far from the border to the next stone, in pixels
    float dx, dy;  // from the stone's middle
    std::uint32_t id;
};
Cell Stone(int x, int y, int across, int down, std::uint32_t seed, float jitter = 0.8f) {
    const float w = float(size) / float(across), h = float(size) / float(down);
    const int cx = int(std::floor(float(x) / w)), cy = int(std::floor(float(y) / h));
    float best = 1e9f, next = 1e9f;
    Cell cell{};
    for (int j = cy - 2; j <= cy + 2; j++)
        for (int i = cx - 2; i <= cx + 2; i++) {
            const int wi = Wrap(i, across * tilesAcross), wj = Wrap(j, down * tilesAcross);
            const float px = (float(i) + 0.5f + (Part(wi, wj, seed) - 0.5f) * jitter) * w;
            const float py = (float(j) + 0.5f + (Part(wi, wj, seed + 77) - 0.5f) * jitter) * h;
            const float dx = float(x) + 0.5f - px, dy = float(y) + 0.5f - py;
            const float distance = std::sqrt(dx * dx + dy * dy * (w * w) / (h * h));
            if (distance < best)
                next = best, best = distance, cell = {0, dx, dy, Scatter(wi, wj, seed + 5)};
            else if (distance < next)
                next = distance;
        }
    cell.edge = next - best;
    return cell;
}

int Steps(float value, std::initializer_list<float> limits, int lowest) {
    int shade = lowest;
    for (const float limit : limits) shade += value > limit;
    return shade;
}

// Packed clods, all of about one size: nothing stands out that would give the repetition away.
Texel Soil(int x, int y, std::uint32_t seed) {
    const Cell clod = Stone(x, y, 4, 5, seed + 3, 0.9f);
    const float light = -clod.dx * 0.45f - clod.dy;
    if (clod.edge < 1.5f && light < 0.4f) return {clod.edge < 0.55f && light < -3.3f ? Deep : Shadow};
    return {clod.edge > 1.1f && light > 1.3f && clod.id % 4 ? Light : Base};
}
// Large rounded stones with a lit shoulder.
Texel Cobbles(int x, int y, std::uint32_t seed) {
    const Cell stone = Stone(x, y, 3, 3, seed, 0.75f);
    const float light = -stone.dx * 0.7f - stone.dy;
    if (stone.edge < 1) return {Deep, true};
    if (stone.edge < 3.4f && std::abs(light) > 1.6f) return {light > 0 ? Light : Shadow};
    return {Base};
}
// Flat stones in layers.
Texel Strata(int x, int y, std::uint32_t seed) {
    const Cell stone = Stone(x, y, 2, 4, seed, 0.85f);
    if (stone.edge < 1.3f) return {Deep};
    if (stone.edge < 4 && std::abs(stone.dy) > 1.2f) return {stone.dy < 0 ? Light : Shadow};
    return {Base};
}
// Bright pools between cooler seams.
Texel Magma(int x, int y, std::uint32_t seed) {
    const Cell pool = Stone(x, y, 3, 3, seed, 0.9f);
    const float heat = pool.edge + Noise(x, y, 8, seed) * 2.4f;
    if (heat < 3) return {heat < 1.7f ? Shadow : Base};
    return {Steps(heat, {4, 6.6f, 9.4f}, Shadow), true};
}
// Calm water: a few glints.
Texel Ripples(int x, int y, std::uint32_t seed) {
    const int row = y / 8, along = Wrap(x - row * 13 - int(seed % 7), size), length = 5 + row % 2 * 4;
    const int bow = along == 0 || along == length - 1;
    return {along < length && y % 8 == 5 - bow ? Light : Base};
}
Texel Dust(int x, int y, std::uint32_t seed) {  // sand, snow, powders: soft ripples
    const float ripple = std::sin((float(y) + 3 * std::sin(float(x) * 0.19635f + float(seed % 7))) * 0.785398f);
    if (Scatter(x, y, seed) % 41 == 0) return {Shadow};
    if (Scatter(x, y, seed) % 43 == 1) return {Shine};
    return {Steps(ripple + Noise(x, y, 8, seed) * 1.4f, {0.1f, 1.3f}, Base) - (ripple < -0.75f ? 1 : 0)};
}
Texel Rubble(int x, int y, std::uint32_t seed) {
    const Cell stone = Stone(x, y, 4, 4, seed);
    if (stone.edge < 1.1f) return {Deep};
    const float light = -stone.dx - stone.dy * 1.3f;
    return {light > 4.2f ? Light : light < -3.6f ? Shadow : Base};
}
Texel Rock(int x, int y, std::uint32_t seed) {  // massive rock with a few cracks
    const Cell crack = Stone(x, y, 3, 3, seed, 1);
    if (crack.edge < 0.75f && crack.id % 3) return {Deep};
    if (crack.edge < 1.7f && crack.dx + crack.dy < 0) return {Light};
    return {Steps(Noise(x, y, 8, seed) * 0.7f + Noise(x, y, 4, seed + 9) * 0.3f, {0.36f, 0.7f}, Shadow)};
}
Texel Gravel(int x, int y, std::uint32_t seed) {
    const Cell stone = Stone(x, y, 8, 8, seed);
    if (stone.edge < 0.8f) return {Shadow};
    return {stone.dx + stone.dy < -1 ? Light : stone.id % 3 ? Base : Shadow, stone.id % 4 == 0};
}
Texel Marble(int x, int y, std::uint32_t seed) {
    const float vein = std::sin((float(x) + float(y)) * 0.19635f + Noise(x, y, 4, seed) * 7);
    const float fine = std::sin((float(x) - float(y)) * 0.392699f + Noise(x, y, 4, seed + 3) * 9);
    return {std::abs(vein) < 0.11f ? Shadow : std::abs(fine) < 0.1f || std::abs(vein) < 0.24f ? Base : Light};
}

Texel BrickOf(int x, int y, int across, int down, std::uint32_t seed) {
    const int h = size / down, row = y / h, w = size / across, shifted = Wrap(x + (row % 2) * w / 2, size);
    const int column = shifted / w, inX = shifted % w, inY = y % h;
    if (inX == w - 1 || inY == h - 1) return {Deep, true};
    const std::uint32_t id = Scatter(column, row, seed);
    const int tone = id % 5 == 0 ? Shadow : Base;
    if (inY == 0 || inX == 0) return {tone + 1};
    if (inY == h - 2 || inX == w - 2) return {tone - 1};
    return {Scatter(x, y, seed) % 13 == 0 ? tone - 1 : tone};
}
Texel Brick(int x, int y, std::uint32_t seed) { return BrickOf(x, y, 2, 4, seed); }
Texel SmallBrick(int x, int y, std::uint32_t seed) { return BrickOf(x, y, 4, 8, seed); }
Texel Ashlar(int x, int y, std::uint32_t seed) { return BrickOf(x, y, 2, 2, seed); }

Texel Planks(int x, int y, std::uint32_t seed) {
    const int row = y / 8, inY = y % 8;
    const int joint = int(Scatter(row, 0, seed) % size);
    if (inY == 7 || x == joint) return {Deep};
    if (inY == 0) return {Light};
    if ((x == Wrap(joint + 2, size) || x == Wrap(joint - 2, size)) && (inY == 2 || inY == 5)) return {Deep};
    const float grain = std::sin((float(inY) + Noise(x, row * 8, 4, seed + std::uint32_t(row)) * 6) * 1.7f);
    return {grain > 0.72f ? Shadow : inY == 6 ? Shadow : Base};
}
Texel Boards(int x, int y, std::uint32_t seed) { return Planks(y, x, seed); }
Texel Logs(int x, int y, std::uint32_t seed) {
    const int inY = y % 8;
    constexpr int round[8] = {Base, Light, Light, Base, Base, Shadow, Shadow, Outline};
    const bool knot = Scatter(x / 3, y / 8, seed) % 11 == 0 && inY > 2 && inY < 5;
    return {knot ? Deep : round[inY]};
}
Texel Trunks(int x, int y, std::uint32_t seed) { return Logs(y, x, seed); }
Texel Bark(int x, int y, std::uint32_t seed) {
    const float ridge = std::sin((float(x) + Noise(x, y, 4, seed) * 5) * 1.1781f);
    return {Steps(ridge + Noise(x, y, 16, seed) * 0.5f, {-0.6f, 0.0f, 0.95f}, Deep)};
}

Texel Plate(int x, int y, std::uint32_t) {  // sheet metal with a rivet in each corner
    if (x == 0 || y == 0) return {Light};
    if (x == 31 || y == 31) return {Deep};
    const int rx = x < 16 ? x : 31 - x, ry = y < 16 ? y : 31 - y;
    if ((rx == 4 || rx == 5) && (ry == 4 || ry == 5)) return {(x + y) % 16 < 9 && rx == 4 && ry == 4 ? Shine : Light};
    if (rx >= 4 && rx <= 6 && ry >= 4 && ry <= 6) return {Deep};
    if (x + y > 22 && x + y < 29) return {Light};
    return {x == 30 || y == 30 ? Shadow : Base};
}
Texel Tread(int x, int y, std::uint32_t) {  // the raised pattern of metal floors
    const int cx = x % 8, cy = y % 8, flip = (x / 8 + y / 8) % 2, d = flip ? cx - cy : cx + cy - 7;
    if (std::abs(d) <= 0 && cx > 0 && cx < 7) return {Shine};
    return {d == 1 && cx > 1 ? Deep : Base};
}
Texel Tiles(int x, int y, std::uint32_t) {
    const int cx = x % 16, cy = y % 16;
    if (cx == 15 || cy == 15) return {Deep, true};
    if (cx == 0 || cy == 0) return {Light};
    if (cx == 14 || cy == 14) return {Shadow};
    return {cx + cy > 6 && cx + cy < 10 && cx > 1 && cy > 1 ? Light : Base};
}
Texel Panels(int x, int y, std::uint32_t) {
    const int rx = std::min(x, 31 - x), ry = std::min(y, 31 - y), edge = std::min(rx, ry);
    const bool lit = x + y < 31;
    return {edge == 0                          ? (lit ? Light : Deep)
            : edge == 4                        ? (lit ? Deep : Light)
            : edge > 4 && (x * 3 + y) % 32 < 4 ? Light
                                               : Base};
}
Texel Checker(int x, int y, std::uint32_t) {
    const bool second = (x / 8 + y / 8) % 2;
    return {x % 8 == 0 || y % 8 == 0 ? Light : x % 8 == 7 || y % 8 == 7 ? Shadow : Base, second};
}
Texel Diamonds(int x, int y, std::uint32_t) {
    const int a = Wrap(x + y, 16), b = Wrap(x - y, 16);
    if (a == 0 || b == 0) return {Shadow, true};
    return {a == 1 || b == 15 ? Light : Base, (a > 5 && a < 11 && b > 5 && b < 11)};
}
Texel Stripes(int x, int, std::uint32_t) { return {x % 8 == 0 ? Light : x % 8 == 7 ? Shadow : Base, x % 16 > 7}; }
Texel Rows(int, int y, std::uint32_t) { return {y % 8 == 0 ? Light : y % 8 == 7 ? Shadow : Base, y % 16 > 7}; }
Texel Slant(int x, int y, std::uint32_t) {
    const int d = Wrap(x + y, 16);
    return {d % 8 == 0 ? Light : d % 8 == 7 ? Shadow : Base, d > 7};
}
Texel Dots(int x, int y, std::uint32_t) {
    const int row = y / 8, cx = Wrap(x + (row % 2) * 4, 8) - 4, cy = y % 8 - 4;
    const int d = cx * cx + cy * cy;
    if (d <= 4) return {cx + cy < -1 ? Light : Base, true};
    return {d <= 8 && cx + cy > 1 ? Shadow : Base};
}
Texel Stars(int x, int y, std::uint32_t seed) {
    const Cell star = Stone(x, y, 4, 4, seed, 0.7f);
    const int dx = int(std::floor(star.dx)), dy = int(std::floor(star.dy)), arm = star.id % 3 ? 1 : 2;
    if ((dx == 0 && std::abs(dy) <= arm) || (dy == 0 && std::abs(dx) <= arm))
        return {dx == 0 && dy == 0 ? Shine : Light, true};
    return {Noise(x, y, 4, seed) > 0.6f ? Shadow : Base};
}
Texel Zigzag(int x, int y, std::uint32_t) {
    const int wave = std::abs(x % 16 - 8), d = Wrap(y + wave, 8);
    return {d == 0 ? Light : d == 3 ? Shadow : Base, d < 4};
}
Texel Waves(int x, int y, std::uint32_t) {
    const float wave = 2.2f * std::sin(float(x) * 0.392699f);
    const int d = Wrap(y + int(std::lround(wave)), 8);
    return {d == 0 ? Shine : d == 1 ? Light : d > 5 ? Shadow : Base, d < 2};
}
Texel Scales(int x, int y, std::uint32_t seed) {
    const int row = y / 8, cx = Wrap(x + (row % 2) * 4, 8), cy = y % 8;
    constexpr int depth[8] = {3, 5, 6, 7, 7, 6, 5, 3};
    const int low = depth[cx];
    if (cy == low) return {Deep};
    if (cy > low) return {Shadow, false};
    return {cy < 2 ? Shadow : cx < 4 && cy == low - 2 ? Light : Scatter(cx / 8, row, seed) % 4 ? Base : Base};
}
Texel Weave(int x, int y, std::uint32_t) {
    const bool over = (x / 4 + y / 4) % 2;
    const int along = over ? y % 4 : x % 4;
    return {along == 0 ? Light : along == 3 ? Deep : Base, over};
}
Texel Leaves(int x, int y, std::uint32_t seed) {
    const Cell leaf = Stone(x, y, 6, 6, seed, 1);
    if (leaf.edge < 0.7f) return {Deep};
    const int tone = int(leaf.id % 3);
    if (std::abs(leaf.dx - leaf.dy) < 0.6f) return {Base + (tone == 2)};
    return {leaf.dx + leaf.dy < -0.8f ? Base + 1 : tone == 0 ? Shadow : Base};
}
Texel Straw(int x, int y, std::uint32_t seed) {
    const float stalk = Part(Wrap(x + y / 3, size), y / 7, seed);
    if (y % 16 == 15) return {Deep, true};
    if (y % 16 == 14) return {Base, true};
    return {Steps(stalk, {0.22f, 0.5f, 0.85f}, Deep + 1 - (stalk < 0.08f))};
}
Texel Clear(int x, int y, std::uint32_t) {  // glass: a frame and two gleams
    const int edge = std::min(std::min(x, 31 - x), std::min(y, 31 - y)), d = x + y;
    if (edge == 0) return {d < 31 ? Shine : Shadow};
    if (edge == 1) return {d < 31 ? Light : Base};
    return {(d > 18 && d < 23) || d == 25 ? Shine : Base};
}
Texel Ice(int x, int y, std::uint32_t seed) {
    const Cell sheet = Stone(x, y, 3, 3, seed, 1);
    if (sheet.edge < 0.7f) return {Shine};
    const int d = Wrap(x + y + int(sheet.id % 9), 16);
    return {d < 3 ? Light : sheet.id % 3 == 0 ? Base - 1 : Base};
}
Texel Jelly(int x, int y, std::uint32_t seed) {
    const int edge = std::min(std::min(x, 31 - x), std::min(y, 31 - y));
    const Cell bubble = Stone(x, y, 5, 5, seed, 0.9f);
    const float r = std::sqrt(bubble.dx * bubble.dx + bubble.dy * bubble.dy), size = 1.f + float(bubble.id % 3) * 0.6f;
    if (edge < 2) return {x + y < 31 ? Light : Shadow};
    if (y > 3 && y < 6 && x > 4 && x < 13) return {Shine};
    if (r < size) return {bubble.dx + bubble.dy < 0 ? Light : Shadow};
    return {Base};
}
Texel Molten(int x, int y, std::uint32_t seed) {
    const Cell crust = Stone(x, y, 4, 4, seed, 1);
    const float heat = crust.edge + Noise(x, y, 8, seed) * 1.6f;
    if (heat < 1.7f) return {Shine, true};
    if (heat < 2.8f) return {Base, true};
    return {crust.dx + crust.dy < -3 ? Light : crust.id % 2 ? Base : Shadow};
}
Texel Water(int x, int y, std::uint32_t seed) {
    const float swell = std::sin(float(x) * 0.19635f + float(y) * 0.392699f + Noise(x, y, 4, seed) * 5);
    return {swell > 0.9f ? Light : swell < -0.7f ? Shadow : Base};
}
Texel Circuit(int x, int y, std::uint32_t seed) {
    const int cx = x / 4, cy = y / 4, inX = x % 4, inY = y % 4;
    const std::uint32_t right = Scatter(cx, cy, seed) % 2, left = Scatter(Wrap(cx - 1, 8), cy, seed) % 2;
    const std::uint32_t down = Scatter(cx, cy, seed + 9) % 2, up = Scatter(cx, Wrap(cy - 1, 8), seed + 9) % 2;
    if (inX == 1 && inY == 1) return {right + left + down + up == 1 ? Shine : Base, right + left + down + up > 0};
    const bool wire =
        (inY == 1 && ((inX > 1 && right) || (inX < 1 && left))) || (inX == 1 && ((inY > 1 && down) || (inY < 1 && up)));
    return {wire ? Base : Shadow, wire};
}
Texel Hexagons(int x, int y, std::uint32_t seed) {
    const int row = y / 8;
    const float cx = float(Wrap(x + (row % 2) * 4, 8)) - 3.5f, cy = float(y % 8) - 3.5f;
    const float d = std::max(std::abs(cx), std::abs(cx) * 0.5f + std::abs(cy) * 0.87f);
    if (d > 3.3f) return {Deep, true};
    return {cx + cy < -2.5f ? Light : Scatter(0, row, seed) % 2 ? Base : Base};
}
Texel Facets(int x, int y, std::uint32_t) {  // a cut jewel that fills the tile
    const int rx = x - 16, ry = y - 16, edge = std::min(std::min(x, 31 - x), std::min(y, 31 - y));
    if (edge >= 8) return {x + y > 27 && x + y < 33 ? Shine : Base};
    if (edge == 7) return {Light};
    if (std::abs(std::abs(rx) - std::abs(ry)) < 1) return {Light};
    const bool upright = std::abs(ry) > std::abs(rx);
    return {upright ? (ry < 0 ? Shine : Deep) : (rx < 0 ? Light : Shadow)};
}
Texel Swirl(int x, int y, std::uint32_t) {
    const float dx = float(x) - 15.5f, dy = float(y) - 15.5f, r = std::sqrt(dx * dx + dy * dy);
    const float turn = std::atan2(dy, dx) * 2 / 6.283185f + r / 9;
    const float part = turn - std::floor(turn);
    return {part < 0.08f || (part > 0.5f && part < 0.58f)   ? Light
            : (part > 0.42f && part < 0.5f) || part > 0.92f ? Shadow
                                                            : Base,
            part < 0.5f};
}
Texel Plain(int x, int y, std::uint32_t) { return {x == 0 || y == 0 ? Light : x == 31 || y == 31 ? Shadow : Base}; }
Texel Cloth(int x, int y, std::uint32_t seed) {
    return {Noise(x, y, 4, seed) > 0.68f ? Shadow : (x + y) % 4 == 0 ? Light : Base};
}
Texel Rough(int x, int y, std::uint32_t seed) {
    return {Steps(Noise(x, y, 8, seed) * 0.5f + Part(x, y, seed) * 0.5f, {0.25f, 0.7f}, Shadow)};
}
Texel Flowers(int x, int y, std::uint32_t) {
    const int row = y / 16, cx = Wrap(x + row * 8, 16) - 8, cy = y % 16 - 8, d = cx * cx + cy * cy;
    if (d <= 2) return {Shine, true};
    if (d <= 13 && std::abs(std::abs(cx) - std::abs(cy)) >= 1) return {cx + cy < 0 ? Light : Base, true};
    return {(cx + cy) % 8 == 0 && d > 40 ? Light : Base};
}
Texel Hearts(int x, int y, std::uint32_t) {
    static constexpr std::string_view heart[] = {".##.##.", "#######", "#######", ".#####.", "..###..", "...#..."};
    const int row = y / 8, cx = Wrap(x + (row % 2) * 8, 16) - 4, cy = y % 8 - 1;
    const bool in = cx >= 0 && cx < 7 && cy >= 0 && cy < 6 && heart[cy][std::size_t(cx)] == '#';
    return {in && cy < 2 && cx < 3 ? Light : Base, in};
}
Texel Grid(int x, int y, std::uint32_t) {
    return {x % 8 == 0 || y % 8 == 0 ? Light : x % 8 == 1 || y % 8 == 1 ? Deep : Base, x % 8 == 0 || y % 8 == 0};
}
Texel Herringbone(int x, int y, std::uint32_t) {
    const bool left = x % 16 < 8;
    const int d = Wrap(left ? y + x % 8 : y - x % 8 + 7, 8);
    return {x % 8 == 0 || d == 7 ? Deep : d == 0 ? Light : Base};
}

const std::map<std::string, Pattern, std::less<>> patterns = {
    {"soil", Soil},       {"cobbles", Cobbles}, {"strata", Strata},
    {"magma", Magma},     {"ripples", Ripples}, {"dust", Dust},
    {"rubble", Rubble},   {"rock", Rock},       {"gravel", Gravel},
    {"marble", Marble},   {"brick", Brick},     {"smallbrick", SmallBrick},
    {"ashlar", Ashlar},   {"planks", Planks},   {"boards", Boards},
    {"logs", Logs},       {"trunks", Trunks},   {"bark", Bark},
    {"plate", Plate},     {"tread", Tread},     {"tiles", Tiles},
    {"panels", Panels},   {"checker", Checker}, {"diamonds", Diamonds},
    {"stripes", Stripes}, {"rows", Rows},       {"slant", Slant},
    {"dots", Dots},       {"stars", Stars},     {"zigzag", Zigzag},
    {"waves", Waves},     {"scales", Scales},   {"weave", Weave},
    {"leaves", Leaves},   {"straw", Straw},     {"clear", Clear},
    {"ice", Ice},         {"jelly", Jelly},     {"molten", Molten},
    {"water", Water},     {"circuit", Circuit}, {"hexagons", Hexagons},
    {"facets", Facets},   {"swirl", Swirl},     {"plain", Plain},
    {"cloth", Cloth},     {"rough", Rough},     {"flowers", Flowers},
    {"hearts", Hearts},   {"grid", Grid},       {"herringbone", Herringbone},
};
}  // namespace

Pattern FindPattern(std::string_view name) {
    const auto found = patterns.find(name);
    return found == patterns.end() ? nullptr : found->second;
}

void Paint(Canvas& canvas, Area area, Pattern pattern, Ink first, Ink second, std::uint32_t seed, int repeat) {
    if (!second.ramp) second = first;
    tilesAcross = repeat;
    for (int y = 0; y < area.height; y++)
        for (int x = 0; x < area.width; x++) {
            const Texel texel = pattern(x % (size * repeat), y % (size * repeat), seed);
            canvas.Put(area.x + x, area.y + y, texel.second ? second : first, texel.shade);
        }
}
