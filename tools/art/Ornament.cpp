#include "Ornament.h"

#include <algorithm>

namespace {
struct Surface {
    Canvas& canvas;
    Area area;
    Ink ink;
    int variant;

    // Coordinates are percentages of the area.
    int X(int percent) const { return area.x + (area.width - 1) * percent / 100; }
    int Y(int percent) const { return area.y + (area.height - 1) * percent / 100; }
    Area Between(int left, int top, int right, int bottom) const {
        return {X(left), Y(top), X(right) - X(left) + 1, Y(bottom) - Y(top) + 1};
    }

    void Press(Area part, int shades = -1) const {  // its edges make it look sunken
        for (int y = part.y; y < part.y + part.height; y++)
            for (int x = part.x; x < part.x + part.width; x++) {
                const bool upper = x == part.x || y == part.y,
                           lower = x == part.x + part.width - 1 || y == part.y + part.height - 1;
                canvas.Shift(x, y, lower ? -shades : upper ? 2 * shades : shades);
            }
    }
    void Raise(Area part) const { Press(part, 1); }
    void Paint(Area part) const {
        canvas.Flat(part, {ink.ramp, Base});
        canvas.Flat({part.x, part.y, part.width, 1}, {ink.ramp, Light});
        canvas.Flat({part.x, part.y + part.height - 1, part.width, 1}, {ink.ramp, Shadow});
    }
    void Rivet(int x, int y) const {
        canvas.Shift(x, y, 2), canvas.Shift(x + 1, y, 1), canvas.Shift(x, y + 1, 1), canvas.Shift(x + 1, y + 1, -2);
    }
    void Rivets(int inset) const {
        for (const int x : {X(inset), X(100 - inset) - 1})
            for (const int y : {Y(inset), Y(100 - inset) - 1}) Rivet(x, y);
    }
    void Stroke(int x1, int y1, int x2, int y2) const {
        for (const int down : {0, 1, 2})
            canvas.Line(X(x1), Y(y1) + down, X(x2), Y(y2) + down,
                        {ink.ramp, down == 0   ? Light
                                   : down == 1 ? Base
                                               : Shadow});
    }
};

void Plate(const Surface& s) { s.Press(s.Between(16, 16, 84, 84)), s.Rivets(26 + s.variant * 4); }
void Doors(const Surface& s) {
    s.Press(s.Between(12, 12, 46, 88)), s.Press(s.Between(54, 12, 88, 88));
    s.Paint(s.Between(38, 44, 43, 56)), s.Paint(s.Between(57, 44, 62, 56));
}
void Drawers(const Surface& s) {
    s.Press(s.Between(12, 12, 88, 46)), s.Press(s.Between(12, 54, 88, 88));
    s.Paint(s.Between(42, 26, 58, 32)), s.Paint(s.Between(42, 68, 58, 74));
}
void Coffers(const Surface& s) {
    for (const int x : {12, 54})
        for (const int y : {12, 54}) s.Press(s.Between(x, y, x + 34, y + 34));
}
void Vents(const Surface& s) {
    for (int y = 18; y < 80; y += 17) s.Press(s.Between(16, y, 84, y + 9), -2);
}
void Slits(const Surface& s) {
    for (int x = 18; x < 80; x += 17) s.Press(s.Between(x, 16, x + 9, 84), -2);
}
void Porthole(const Surface& s) {
    s.canvas.Disc(s.Between(20, 20, 80, 80), {s.ink.ramp, Shadow});
    s.canvas.Ball(s.Between(26, 26, 74, 74), s.ink);
    s.canvas.Line(s.X(38), s.Y(50), s.X(50), s.Y(38), {s.ink.ramp, Shine});
}
void Diamond(const Surface& s) {
    s.canvas.Polygon({s.X(50), s.Y(12), s.X(88), s.Y(50), s.X(50), s.Y(88), s.X(12), s.Y(50)}, {s.ink.ramp, Shadow});
    s.canvas.Polygon({s.X(50), s.Y(24), s.X(76), s.Y(50), s.X(50), s.Y(76), s.X(24), s.Y(50)}, s.ink);
}
void Brace(const Surface& s) { s.Stroke(10, 10, 90, 84), s.Stroke(10, 84, 90, 10), s.Rivets(50); }
void Band(const Surface& s) {
    const int top = 20 + 20 * s.variant;
    s.Paint(s.Between(0, top, 100, top + 20));
    for (int x = 12; x < 100; x += 25) s.Rivet(s.X(x), s.Y(top + 8));
}
void Column(const Surface& s) { s.Raise(s.Between(30, 0, 70, 100)), s.Paint(s.Between(42, 6, 58, 94)); }
void Corners(const Surface& s) {
    for (const int x : {8, 92})
        for (const int y : {8, 92}) {
            const int left = s.X(std::min(x, 68)), top = s.Y(std::min(y, 68)), side = s.area.width / 4;
            s.canvas.Flat({left, x == 8 && y == 92 ? s.Y(92) - 1 : y == 92 ? s.Y(92) - 1 : top, side, 2}, s.ink);
            s.canvas.Flat({x == 92 ? s.X(92) - 1 : left, top, 2, side}, s.ink);
        }
    s.Press(s.Between(32, 32, 68, 68));
}
void Chevrons(const Surface& s) {
    for (int i = 0; i < 3; i++) s.Stroke(14, 40 + i * 20, 50, 14 + i * 20), s.Stroke(50, 14 + i * 20, 86, 40 + i * 20);
}
void Studs(const Surface& s) {
    for (int y = 16; y <= 84; y += 22)
        for (int x = 16; x <= 84; x += 22) s.Rivet(s.X(x), s.Y(y));
}
void Maze(const Surface& s) {
    for (int i = 0; i < 3; i++) {
        const int near = 10 + i * 14, far = 90 - i * 14;
        s.canvas.Flat(s.Between(near, near, far, near + 3), s.ink);
        s.canvas.Flat(s.Between(far - 3, near, far, far), s.ink);
        s.canvas.Flat(s.Between(near, far - 3, far, far), s.ink);
        s.canvas.Flat(s.Between(near, near + 14, near + 3, far), s.ink);
    }
}
void Target(const Surface& s) {
    s.canvas.Ring(s.Between(14, 14, 86, 86), s.ink), s.canvas.Ring(s.Between(30, 30, 70, 70), s.ink);
    s.canvas.Disc(s.Between(44, 44, 56, 56), {s.ink.ramp, Light});
}
void Arrow(const Surface& s) {
    s.canvas.Polygon({s.X(18), s.Y(38), s.X(48), s.Y(38), s.X(48), s.Y(18), s.X(86), s.Y(50), s.X(48), s.Y(84), s.X(48),
                      s.Y(64), s.X(18), s.Y(64)},
                     s.ink);
}
void Windows(const Surface& s) {
    for (int y = 14; y < 80; y += 26)
        for (int x = 14; x < 80; x += 26) {
            const Area pane = s.Between(x, y, x + 16, y + 16);
            s.canvas.Flat(pane, {s.ink.ramp, (x + y + s.variant * 26) / 26 % 3 ? Shadow : Light});
        }
}
void Warning(const Surface& s) {
    const Area strip = s.Between(0, 70, 100, 92);
    for (int y = strip.y; y < strip.y + strip.height; y++)
        for (int x = strip.x; x < strip.x + strip.width; x++)
            if ((x + y) / 4 % 2)
                s.canvas.Put(x, y, s.ink);
            else
                s.canvas.Shift(x, y, -2);
    s.Press(s.Between(20, 16, 80, 56));
}
void Star(const Surface& s) {
    s.canvas.Polygon({s.X(50), s.Y(8), s.X(60), s.Y(40), s.X(92), s.Y(50), s.X(60), s.Y(60), s.X(50), s.Y(92), s.X(40),
                      s.Y(60), s.X(8), s.Y(50), s.X(40), s.Y(40)},
                     s.ink);
}
void Blossom(const Surface& s) {
    for (const auto& [x, y] : {std::pair{50, 24}, {76, 50}, {50, 76}, {24, 50}})
        s.canvas.Ball(s.Between(x - 15, y - 15, x + 15, y + 15), s.ink);
    s.canvas.Ball(s.Between(38, 38, 62, 62), {s.ink.ramp, Shine});
}
void Steps(const Surface& s) {
    for (int i = 0; i < 4; i++) s.Paint(s.Between(10 + i * 10, 78 - i * 19, 90 - i * 10, 92 - i * 19));
}
void Wires(const Surface& s) {
    s.Stroke(0, 26, 36, 26), s.Stroke(36, 26, 64, 70), s.Stroke(64, 70, 100, 70);
    s.canvas.Ball(s.Between(26, 18, 46, 38), s.ink), s.canvas.Ball(s.Between(54, 62, 74, 82), s.ink);
}
void Waves(const Surface& s) {
    for (int y = 14; y < 84; y += 28)
        for (int x = 0; x < 100; x += 25) s.Stroke(x, x / 25 % 2 ? y + 12 : y, x + 25, x / 25 % 2 ? y : y + 12);
}

constexpr void (*ornaments[Ornament::count])(const Surface&) = {
    Plate,  Vents, Band,  Doors,   Porthole, Corners, Brace, Coffers, Chevrons, Column, Studs, Windows,
    Target, Slits, Arrow, Drawers, Diamond,  Warning, Wires, Star,    Steps,    Maze,   Waves, Blossom,
};
}  // namespace

void Ornament::Draw(Canvas& canvas, Area area, Ink ink, int which, int variant) {
    const bool before = std::exchange(canvas.onlyOver, true);
    const Surface surface{canvas, area, ink, variant % 3};
    ornaments[which % count](surface);
    if (surface.variant == 1) surface.Paint(surface.Between(0, 0, 100, 9));
    if (surface.variant == 2) surface.Paint(surface.Between(0, 92, 100, 100));
    canvas.onlyOver = before;
}
