#include "Drawing.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <stdexcept>

#include "Letters.h"
#include "Pattern.h"
#include "Recipe.h"

namespace {
using Arguments = Drawing::Arguments;

const std::string& Text(const Arguments& arguments, std::size_t index) {
    if (index >= arguments.size()) throw std::runtime_error("a value is missing");
    return arguments[index];
}

int Number(const Arguments& arguments, std::size_t index) {
    const std::string& text = Text(arguments, index);
    std::size_t end = 0;
    int number = 0;
    try {
        number = std::stoi(text, &end);
    } catch (const std::exception&) {
    }
    if (end == 0 || end != text.size()) throw std::runtime_error("\"" + text + "\" is no number");
    return number;
}

Pattern PatternNamed(const std::string& name) {
    if (const Pattern pattern = FindPattern(name)) return pattern;
    throw std::runtime_error("no pattern \"" + name + "\"");
}

Ink OptionalInk(const Drawing& drawing, const Arguments& arguments, std::size_t index) {
    return index < arguments.size() ? drawing.ReadInk(arguments[index]) : Ink{};
}

const std::map<char, const char*> spriteInks = {
    {'k', "ink"},  {'w', "white"}, {'s', "stone"}, {'g', "grey"},  {'r', "red"},  {'o', "orange"}, {'y', "yellow"},
    {'n', "wood"}, {'l', "leaf"},  {'e', "green"}, {'t', "teal"},  {'c', "cyan"}, {'b', "blue"},   {'p', "purple"},
    {'m', "pink"}, {'i', "skin"},  {'d', "gold"},  {'f', "steel"}, {'h', "sand"}, {'j', "soil"},
};

void Write(Drawing& drawing, int x, int y, Ink ink, const std::string& text) {
    for (const char letter : text) {
        for (int row = 0; row < 5; row++)
            for (int column = 0; column < 3; column++)
                if (LetterHas(letter, column, row)) drawing.canvas.Put(x + column, y + row, ink);
        x += 4;
    }
}

// Trims that tell things of one family apart: bands, seams, patches and dots, chosen by what else the name says.
void Vary(Drawing& drawing, Area area, Ink ink) {
    if (!drawing.variation || area.width <= 0 || area.height <= 0) return;
    Dice dice(drawing.variation);
    Canvas& canvas = drawing.canvas;
    const auto over = [&](int x, int y, int shade) {
        if (canvas.IsFilled(x, y)) canvas.Put(x, y, ink, shade);
    };
    for (int layer = 0; layer < 2; layer++) {
        const int kind = dice.Below(9), a = dice.Below(64), b = dice.Below(64);
        const int w = area.width, h = area.height, gap = 3 + a % 4, thick = 1 + b % 2;
        for (int y = 0; y < h; y++)
            for (int x = 0; x < w; x++) {
                const int rx = std::min(x, w - 1 - x), middle = std::abs(2 * x - w + 1) / 2;
                bool in = false;
                switch (kind) {
                    case 0: in = (y + b) % (gap + 2) < thick; break;                                // hoops
                    case 1: in = (rx + b) % (gap + 1) < thick && w > 6; break;                      // stripes
                    case 2: in = middle <= a % 2 && y % 3 != 2; break;                              // buttons
                    case 3: in = (x + y + b) % (gap + 3) < thick; break;                            // sash
                    case 4: in = rx <= a % 2 || y == h - 1 - b % 3; break;                          // hem
                    case 5: in = (x * 5 + y * 7 + a) % (9 + b % 5) == 0; break;                     // speckles
                    case 6: in = y < 2 + a % 3 && middle > b % 3; break;                            // yoke
                    case 7: in = std::abs(middle - y - b % 3 + h / 3) < thick; break;               // chevron
                    case 8: in = (x / (2 + a % 2) + y / (2 + b % 2)) % 2 == 0 && y > h / 2; break;  // checked hem
                }
                if (in) over(area.x + x, area.y + y, layer ? Shadow : Base);
            }
        ink.shade = -1;
    }
}

// A sign of a lost script: strokes on a small grid, alike on both sides.
void Glyph(Drawing& drawing, Area area, Ink ink) {
    constexpr int cells = 5;
    bool marked[cells][cells] = {};
    for (int y = 0; y < cells; y++)
        for (int x = 0; x <= cells / 2; x++) marked[y][x] = marked[y][cells - 1 - x] = drawing.own.Chance(48);
    for (int y = 0; y < area.height; y++)
        for (int x = 0; x < area.width; x++)
            if (marked[y * cells / area.height][x * cells / area.width])
                drawing.canvas.Put(area.x + x, area.y + y, ink);
}

// Three fat letters over the whole wall, with a glow, an edge and paint that runs.
void Graffiti(Drawing& drawing, Ink first, Ink second) {
    Canvas& canvas = drawing.canvas;
    Dice dice(drawing.seed);
    const auto letterAt = [&, word = std::string{char('A' + dice.Below(26)), char('A' + dice.Below(26)),
                                                 char('A' + dice.Below(26))}](int x, int y) {
        const int slant = (y - 30) / 8, px = x + slant - 3, column = px / 10, place = px / 30;
        if (px < 0 || place > 2) return false;
        const int lift = place * 5 % 7;
        return y >= 12 + lift && (y - 12 - lift) / 13 < 5 &&
               LetterHas(word[std::size_t(place)], column - place * 3, (y - 12 - lift) / 13);
    };
    const auto near = [&](int x, int y, int reach) {
        for (int dy = -reach; dy <= reach; dy++)
            for (int dx = -reach; dx <= reach; dx++)
                if (dx * dx + dy * dy <= reach * reach + 1 && letterAt(x + dx, y + dy)) return true;
        return false;
    };
    for (int y = 0; y < canvas.height; y++)
        for (int x = 0; x < canvas.width; x++) {
            if (letterAt(x, y)) {
                const bool low = y + x / 6 % 3 > canvas.height / 2;
                const bool lit = !letterAt(x - 2, y - 2), dark = !letterAt(x + 2, y + 2);
                canvas.Put(x, y, low ? second : first, lit ? Shine : dark ? Shadow : Base);
            } else if (near(x, y, 2)) {
                canvas.Put(x, y, {FindRamp("ink")}, Shadow);
            } else if (near(x, y, 4)) {
                canvas.Put(x, y, {FindRamp("white")}, Light);
            }
        }
    for (int drop = 0; drop < 9; drop++) {
        const int x = 4 + dice.Below(canvas.width - 8), length = 5 + dice.Below(16);
        int y = canvas.height - 1;
        while (y > 0 && !letterAt(x, y)) y--;
        for (int i = 0; i < length && y > 0; i++) canvas.Put(x, y + i, second, Base);
    }
}

using Verb = std::function<void(Drawing&, const Arguments&)>;

template <void (Canvas::*shape)(Area, Ink)>
void Shape(Drawing& drawing, const Arguments& arguments) {
    (drawing.canvas.*shape)(drawing.ReadArea(arguments), drawing.ReadInk(Text(arguments, 4)));
}

const std::map<std::string, Verb, std::less<>> verbs = {
    {"box", Shape<&Canvas::Box>},
    {"flat", Shape<&Canvas::Flat>},
    {"ball", Shape<&Canvas::Ball>},
    {"disc", Shape<&Canvas::Disc>},
    {"ring", Shape<&Canvas::Ring>},
    {"post", Shape<&Canvas::Post>},
    {"bar", Shape<&Canvas::Bar>},
    {"line",
     [](Drawing& d, const Arguments& a) {
         d.canvas.Line(d.AcrossAt(Number(a, 0)), d.DownAt(Number(a, 1)), d.AcrossAt(Number(a, 2)),
                       d.DownAt(Number(a, 3)), d.ReadInk(Text(a, 4)));
     }},
    {"poly",
     [](Drawing& d, const Arguments& a) {
         std::vector<int> xy;
         for (std::size_t i = 1; i < a.size(); i++)
             xy.push_back(i % 2 ? d.AcrossAt(Number(a, i)) : d.DownAt(Number(a, i)));
         d.canvas.Polygon(xy, d.ReadInk(Text(a, 0)));
     }},
    {"dot",
     [](Drawing& d, const Arguments& a) {
         for (std::size_t i = 1; i + 1 < a.size(); i += 2)
             d.canvas.Put(d.AcrossAt(Number(a, i)), d.DownAt(Number(a, i + 1)), d.ReadInk(a[0]));
     }},
    {"fill",
     [](Drawing& d, const Arguments& a) {
         Paint(d.canvas, {0, 0, d.canvas.width, d.canvas.height}, PatternNamed(Text(a, 0)), d.ReadInk(Text(a, 1)),
               OptionalInk(d, a, 2), d.seed);
     }},
    {"pat",
     [](Drawing& d, const Arguments& a) {
         Paint(d.canvas, d.ReadArea(a), PatternNamed(Text(a, 4)), d.ReadInk(Text(a, 5)), OptionalInk(d, a, 6), d.seed);
     }},
    {"speck",
     [](Drawing& d, const Arguments& a) {
         const Area area = d.ReadArea(a);
         const int percent = Number(a, 4);
         const Ink ink = d.ReadInk(Text(a, 5));
         Dice dice(d.seed + std::uint32_t(percent));
         for (int y = 0; y < area.height; y++)
             for (int x = 0; x < area.width; x++)
                 if (dice.Chance(percent)) d.canvas.Put(area.x + x, area.y + y, ink);
     }},
    {"cut",
     [](Drawing& d, const Arguments& a) {
         const Area area = d.ReadArea(a);
         for (int y = 0; y < area.height; y++)
             for (int x = 0; x < area.width; x++) d.canvas.Clear(area.x + x, area.y + y);
     }},
    {"cutdisc",
     [](Drawing& d, const Arguments& a) {
         Canvas hole(d.canvas.width, d.canvas.height);
         hole.Disc(d.ReadArea(a), {FindRamp("ink")});
         for (int y = 0; y < hole.height; y++)
             for (int x = 0; x < hole.width; x++)
                 if (hole.IsFilled(x, y)) d.canvas.Clear(x, y);
     }},
    {"shift",
     [](Drawing& d, const Arguments& a) {
         const Area area = d.ReadArea(a);
         for (int y = 0; y < area.height; y++)
             for (int x = 0; x < area.width; x++) d.canvas.Shift(area.x + x, area.y + y, Number(a, 4));
     }},
    {"icon",
     [](Drawing& d, const Arguments& a) {
         const TextSprite* sprite = d.Book().FindSprite(Text(a, 0));
         if (!sprite) throw std::runtime_error("no sprite \"" + a[0] + "\"");
         d.Stamp(*sprite, Number(a, 1) + d.left, Number(a, 2) + d.top, a.size() > 3 ? d.ReadInk(a[3]) : d.ReadInk("a"));
     }},
    {"text",
     [](Drawing& d, const Arguments& a) {
         Write(d, Number(a, 0) + d.left, Number(a, 1) + d.top, d.ReadInk(Text(a, 2)), Text(a, 3));
     }},
    {"number",
     [](Drawing& d, const Arguments& a) {
         Write(d, Number(a, 0) + d.left, Number(a, 1) + d.top, d.ReadInk(Text(a, 2)), d.number);
     }},
    {"letter",
     [](Drawing& d, const Arguments& a) {
         Write(d, Number(a, 0) + d.left, Number(a, 1) + d.top, d.ReadInk(Text(a, 2)), d.letter);
     }},
    {"glyph", [](Drawing& d, const Arguments& a) { Glyph(d, d.ReadArea(a), d.ReadInk(Text(a, 4))); }},
    {"graffiti", [](Drawing& d, const Arguments& a) { Graffiti(d, d.ReadInk(Text(a, 0)), d.ReadInk(Text(a, 1))); }},
    {"rep",
     [](Drawing& d, const Arguments& a) {
         const int left = d.left, top = d.top, times = Number(a, 0), dx = Number(a, 1), dy = Number(a, 2);
         for (int i = 0; i < times; i++) {
             d.left = left + dx * i, d.top = top + dy * i;
             d.Do(Text(a, 3), {a.begin() + 4, a.end()});
         }
         d.left = left, d.top = top;
     }},
    {"at", [](Drawing& d, const Arguments& a) { d.left = Number(a, 0), d.top = Number(a, 1); }},
    {"use", [](Drawing& d, const Arguments& a) { d.Book().Run(d, Text(a, 0)); }},
    {"vary", [](Drawing& d, const Arguments& a) { Vary(d, d.ReadArea(a), d.ReadInk(Text(a, 4))); }},
    {"badge", [](Drawing& d, const Arguments& a) { d.badgeX = Number(a, 0), d.badgeY = Number(a, 1); }},
    {"size",
     [](Drawing& d, const Arguments& a) {
         d.cellsAcross = Number(a, 0), d.cellsDown = Number(a, 1);
         d.canvas = Canvas(32 * d.cellsAcross, 32 * d.cellsDown);
     }},
    {"canvas", [](Drawing& d, const Arguments& a) { d.canvas = Canvas(Number(a, 0), Number(a, 1)); }},
    {"pivot", [](Drawing& d, const Arguments& a) { d.pivotX = Number(a, 0), d.pivotY = Number(a, 1); }},
    {"ink",
     [](Drawing& d, const Arguments& a) {
         const Ink ink = d.ReadInk(Text(a, 1));
         d.inks[Text(a, 0)] = *ink.ramp;
     }},
    {"snow",  // lies on whatever is open to the sky
     [](Drawing& d, const Arguments& a) {
         const Canvas before = d.canvas;
         Dice dice(d.seed);
         for (int x = 0; x < before.width; x++)
             for (int y = 0; y < before.height; y++) {
                 if (!before.IsFilled(x, y) || before.IsFilled(x, y - 1)) continue;
                 const int depth = 2 + dice.Below(3);
                 for (int i = 0; i < depth && before.IsFilled(x, y + i); i++)
                     d.canvas.Put(x, y + i, d.ReadInk(Text(a, 0)), i == 0 ? Shine : i < depth - 1 ? Light : Shadow);
             }
     }},
    {"floats", [](Drawing& d, const Arguments&) { d.middleY = 16; }},
    {"mirror", [](Drawing& d, const Arguments&) { d.canvas.Mirror(); }},
    {"turn", [](Drawing& d, const Arguments&) { d.canvas.Turn(); }},
    {"relief", [](Drawing& d, const Arguments&) { d.canvas.Relief(); }},
    {"outline", [](Drawing& d, const Arguments&) { d.canvas.AddOutline(); }},
    {"over", [](Drawing& d, const Arguments&) { d.canvas.onlyOver = true; }},
    {"free", [](Drawing& d, const Arguments&) { d.canvas.onlyOver = false; }},
    {"bare", [](Drawing& d, const Arguments&) { d.isBare = true; }},
    {"dim", [](Drawing& d, const Arguments&) { d.isDim = true; }},
    {"bright", [](Drawing& d, const Arguments&) { d.isDim = false; }},
};
}  // namespace

void Drawing::Do(const std::string& verb, const Arguments& arguments) {
    const auto found = verbs.find(verb);
    if (found == verbs.end()) throw std::runtime_error("no such verb");
    found->second(*this, arguments);
}

Ink Drawing::ReadInk(const std::string& text) const {
    Ink ink;
    std::string name = text;
    if (const std::size_t wave = name.find('~'); wave != std::string::npos) {
        ink.alpha = std::clamp(std::stoi(name.substr(wave + 1)), 1, 255);
        name.resize(wave);
    }
    if (name.size() > 1 && name.back() >= '0' && name.back() <= '5') ink.shade = name.back() - '0', name.pop_back();
    const auto own = inks.find(name);
    ink.ramp = own != inks.end() ? &own->second : FindRamp(name);
    if (!ink.ramp) throw std::runtime_error("no ink \"" + text + "\"");
    return ink;
}

Area Drawing::ReadArea(const Arguments& arguments) const {
    const int x = Number(arguments, 0), y = Number(arguments, 1);
    const int width = Number(arguments, 2), height = Number(arguments, 3);
    const int fromX = AcrossAt(x), fromY = DownAt(y);
    return {fromX, fromY, std::max(int(width > 0), AcrossAt(x + width) - fromX),
            std::max(int(height > 0), DownAt(y + height) - fromY)};
}

int Drawing::AcrossAt(int x) const { return int(std::lround(float((x + left - middleX) * zoom) / 100)) + middleX; }
int Drawing::DownAt(int y) const { return int(std::lround(float((y + top - middleY) * zoom) / 100)) + middleY; }

void Drawing::Stamp(const TextSprite& sprite, int x, int y, Ink ink) {
    Canvas figure(canvas.width, canvas.height);
    for (std::size_t row = 0; row < sprite.rows.size(); row++)
        for (std::size_t column = 0; column < sprite.rows[row].size(); column++) {
            const char c = sprite.rows[row][column];
            const int px = x + int(column), py = y + int(row);
            if (c >= '0' && c <= '5')
                figure.Put(px, py, {ink.ramp, c - '0', ink.alpha});
            else if (const auto ramp = spriteInks.find(c); ramp != spriteInks.end())
                figure.Put(px, py, {FindRamp(ramp->second)});
        }
    figure.Relief();
    canvas.Blit(figure, 0, 0);
}

void Drawing::StampMiddle(const TextSprite& sprite, int x, int y, Ink ink) {
    std::size_t width = 0;
    for (const std::string& row : sprite.rows) width = std::max(width, row.size());
    Stamp(sprite, x - int(width) / 2, y - int(sprite.rows.size()) / 2, ink);
}

Picture Drawing::Finish() {
    if (!isBare) canvas.AddOutline();
    Picture picture = canvas.ToPicture();
    if (!isDim) return picture;
    // Backgrounds stand back: less contrast, a cooler and darker colour.
    for (std::size_t i = 0; i < picture.rgba.size(); i += 4) {
        const Color seen{picture.rgba[i], picture.rgba[i + 1], picture.rgba[i + 2], 255};
        const int grey = (seen.r * 3 + seen.g * 6 + seen.b) / 10;
        const Color flat = Mix(seen, {std::uint8_t(grey), std::uint8_t(grey), std::uint8_t(grey), 255}, 0.25f);
        const Color dark = Mix(flat, {0x23, 0x20, 0x38, 255}, 0.46f);
        picture.rgba[i] = dark.r, picture.rgba[i + 1] = dark.g, picture.rgba[i + 2] = dark.b;
    }
    return picture;
}
