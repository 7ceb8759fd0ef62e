#include "Drawing.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <functional>
#include <stdexcept>

#include "Figure.h"
#include "Letters.h"
#include "Motion.h"
#include "Nature.h"
#include "Ornament.h"
#include "Outfit.h"
#include "Pattern.h"
#include "Recipe.h"
#include "Turning.h"
#include "base/Text.h"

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
    if (end == 0 || end != text.size()) throw std::runtime_error("\"" + text + "\" is not a number");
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

void Write(Drawing& drawing, const Arguments& arguments, const std::string& text, std::size_t scaleAt) {
    int x = Number(arguments, 0) + drawing.left;
    const int y = Number(arguments, 1) + drawing.top;
    const Ink ink = drawing.ReadInk(Text(arguments, 2));
    const int scale = arguments.size() > scaleAt ? Number(arguments, scaleAt) : 1;
    for (const char letter : text) {
        for (int row = 0; row < 5 * scale; row++)
            for (int column = 0; column < 3 * scale; column++)
                if (LetterHas(letter, column / scale, row / scale)) drawing.canvas.Put(x + column, y + row, ink);
        x += 4 * scale;
    }
}

// A sign of a lost script, or a badge: strokes on a small grid, alike on both sides.
void Glyph(Canvas& canvas, Dice& dice, Area area, Ink ink) {
    constexpr int cells = 5;
    bool marked[cells][cells] = {};
    for (int y = 0; y < cells; y++)
        for (int x = 0; x <= cells / 2; x++) marked[y][x] = marked[y][cells - 1 - x] = dice.Chance(48);
    for (int y = 0; y < area.height; y++)
        for (int x = 0; x < area.width; x++)
            if (marked[y * cells / area.height][x * cells / area.width]) canvas.Put(area.x + x, area.y + y, ink);
}

// Trims that distinguish the items of a family, chosen by the rest of the name: bands, seams, studs or a hem.
bool TrimCovers(int kind, int a, int b, int x, int y, Area area) {
    const int w = area.width, h = area.height, gap = 3 + a % 4, thick = 1 + b % 2;
    const int side = std::min(x, w - 1 - x), middle = std::abs(2 * x - w + 1) / 2;
    switch (kind) {
        case 0: return (y + b) % (gap + 2) < thick;                                 // hoops
        case 1: return (side + b) % (gap + 1) < thick && w > 6;                     // stripes
        case 2: return middle <= a % 2 && y % 3 != 2;                               // buttons
        case 3: return y == h / 3 || y == h / 3 + 2 + thick;                        // two lines
        case 4: return side <= a % 2 || y == h - 1 - b % 3;                         // a hem
        case 5: return side % gap == gap / 2 && (y + b) % gap == 0;                 // studs
        case 6: return y < 2 + a % 3 && middle > b % 3;                             // a yoke
        case 7: return std::abs(middle - y - b % 3 + h / 3) < thick;                // a chevron
        case 8: return y >= h - 3 - thick && (y == h - 3 - thick || side % 4 < 2);  // a fringe
        default: return std::min({side, y, h - 1 - y}) == 1 + a % 2;                // a frame
    }
}

// Fat letters over the whole wall, with a glow, an edge and paint that runs.
void Graffiti(Drawing& drawing, Ink first, Ink second, const std::string& word) {
    Canvas& canvas = drawing.canvas;
    Dice dice(drawing.seed);
    const int width = canvas.width, height = canvas.height, letters = int(word.size());
    const int edge = std::max(1, width / 32), pitch = (width - 2 * edge) / letters, cellWidth = pitch * 4 / 15;
    const int cellHeight = (height * 3 / 4) / 5;
    const auto letterAt = [&](int x, int y) {
        const int px = x - 2 * edge, place = px / pitch, column = px % pitch / std::max(cellWidth, 1);
        const int top = height / 8 + place % 2 * edge;
        return px >= 0 && place < letters && column < 3 && y >= top && (y - top) / cellHeight < 5 &&
               LetterHas(word[std::size_t(place)], column, (y - top) / cellHeight);
    };
    const int style = dice.Below(4);
    const auto near = [&](int x, int y, int reach) {
        for (int dy = -reach; dy <= reach; dy++)
            for (int dx = -reach; dx <= reach; dx++)
                if (dx * dx + dy * dy <= reach * reach + 1 && letterAt(x + dx, y + dy)) return true;
        return false;
    };
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            if (letterAt(x, y)) {
                const int slope = style == 0   ? 0
                                  : style == 1 ? x * height / width / 3
                                  : style == 2 ? x / 6 % 3 * 2
                                               : -x / 4;
                const bool low = y + slope > height * 11 / 20;
                const bool lit = !letterAt(x - edge, y - edge), dark = !letterAt(x + edge, y + edge);
                canvas.Put(x, y, low ? second : first, lit ? Shine : dark ? Shadow : Base);
            } else if (near(x, y, edge)) {
                canvas.Put(x, y, {FindRamp("ink")}, Shadow);
            } else if (near(x, y, 2 * edge)) {
                canvas.Put(x, y, {FindRamp("white")}, Light);
            }
        }
    for (int bubble = 0; bubble < width * height / 400; bubble++) {
        const int size = 2 + dice.Below(3 * edge), x = dice.Below(width - size), y = dice.Below(height - size);
        if (!near(x + size / 2, y + size / 2, 2 * edge + 1))
            canvas.Ball({x, y, size, size}, bubble % 2 ? first : second);
    }
    for (int drop = 0; drop < width / 11; drop++) {
        const int x = 4 + dice.Below(width - 8), length = 5 + dice.Below(height / 6);
        int y = height - 1;
        while (y > 0 && !letterAt(x, y)) y--;
        for (int i = 0; i < length && y > 0; i++) canvas.Put(x, y + i, second, Base);
    }
}

// Along both legs, from the hip at 0 to the sole at 100 percent.
void DrawLegs(Drawing& drawing, int from, int to, Ink ink, int width) {
    const LegPose& pose = PoseOfLegs(drawing.pose);
    for (const Leg* leg : {&pose.far, &pose.near})
        for (int step = from; step <= to; step += 4) {
            const float part = float(step) / 50;
            const bool thigh = part < 1;
            const float t = thigh ? part : part - 1;
            const float x =
                thigh ? leg->hipX + (leg->kneeX - leg->hipX) * t : leg->kneeX + (leg->footX - leg->kneeX) * t;
            const float y =
                thigh ? leg->hipY + (leg->kneeY - leg->hipY) * t : leg->kneeY + (leg->footY - leg->kneeY) * t;
            const int left = int(std::lround(x - float(width) / 2)), row = int(y);
            for (int i = 0; i < width; i++) {
                const int shade = i == 0 ? Light : i == width - 1 ? Shadow : Base;
                drawing.canvas.Put(left + i, row, ink, leg == &pose.far ? shade - 1 : shade);
            }
        }
}

void DrawFeet(Drawing& drawing, Ink ink, int height, int length, int below) {
    const LegPose& pose = PoseOfLegs(drawing.pose);
    for (const Leg* leg : {&pose.far, &pose.near}) {
        const int left = int(std::lround(leg->footX - 2)), sole = int(leg->footY) + below;
        for (int y = 0; y < height; y++) {
            const int row = sole - height + 1 + y, width = y < height / 2 ? 4 : length;
            const int shade = y == 0 ? Light : y == height - 1 ? Shadow : Base;
            for (int x = 0; x < width; x++)
                drawing.canvas.Put(left + x, row, ink, leg == &pose.far ? shade - 1 : shade);
            // The near toes stand out against the far heel.
            if (leg == &pose.near && drawing.canvas.IsFilled(left + width, row))
                drawing.canvas.Shift(left + width, row, -2);
        }
    }
}

// Cloth that hangs from the hips and widens; it swings a little with the steps.
void DrawSkirt(Drawing& drawing, Ink ink, int length, int flare) {
    const LegPose& pose = PoseOfLegs(drawing.pose);
    const float swing = (pose.near.footX + pose.far.footX) / 2 - 7.7f;
    for (int row = 0; row < length; row++) {
        const float part = float(row) / float(std::max(length - 1, 1));
        const int left = int(std::lround(3 - part * float(flare) + swing * part * 0.5f));
        const int right = int(std::lround(12 + part * float(flare) + swing * part * 0.5f));
        for (int x = left; x <= right; x++) {
            const int shade = x == left ? Light : x == right ? Shadow : (x - left) % 4 == 3 && row > 1 ? Shadow : Base;
            drawing.canvas.Put(x, 1 + row, ink, shade);
        }
    }
}

// The icon of a wearable item, from its pictures on the avatar: in the middle, and doubled if it is small. An item that
// would be unclear by itself is shown on a plaster head or chest.
void ShowWorn(Drawing& drawing, const std::string& bust) {
    drawing.isBare = true;
    Canvas worn = drawing.Book().DrawWornWhole(*drawing.name);
    if (!bust.empty()) {
        Drawing under(drawing.Book());
        under.canvas = Canvas(worn.width, worn.height);
        under.Book().Run(under, bust);
        under.canvas.AddOutline();
        under.canvas.Blit(worn, 0, 0);
        worn = under.canvas;
    }
    const Area area = worn.Bounds();
    const int scale = area.width <= 16 && area.height <= 16 ? 2 : 1;
    const int left = (drawing.canvas.width - area.width * scale) / 2,
              top = (drawing.canvas.height - area.height * scale) / 2;
    for (int y = 0; y < area.height * scale; y++)
        for (int x = 0; x < area.width * scale; x++) {
            const Pixel pixel = worn.Get(area.x + x / scale, area.y + y / scale);
            drawing.canvas.Put(left + x, top + y, {pixel.ramp, pixel.shade, pixel.alpha});
        }
}

// The item that it teaches to make, with a white rim on squared blue paper.
void DrawBlueprint(Drawing& drawing, const std::string& subject) {
    const Canvas made = drawing.Book().DrawIcon(BlockName(subject));
    const Ramp* paper = FindRamp("blue");
    drawing.canvas.Box({1, 1, 30, 30}, {paper});
    for (int y = 2; y < 30; y++)
        for (int x = 2; x < 30; x++) {
            const Pixel here = made.Get(x, y);
            const bool isWithin = made.IsFilled(x - 1, y) && made.IsFilled(x + 1, y) && made.IsFilled(x, y - 1) &&
                                  made.IsFilled(x, y + 1);
            if (!here.ramp)
                drawing.canvas.Put(x, y, {paper, x % 5 == 0 || y % 5 == 0 ? Base : Shadow});
            else if (isWithin)
                drawing.canvas.Put(x, y, {here.ramp, here.shade});
            else
                drawing.canvas.Put(x, y, {paper, Shine});
        }
}

using Verb = std::function<void(Drawing&, const Arguments&)>;

template <void (Canvas::*shape)(Area, Ink)>
void Shape(Drawing& drawing, const Arguments& arguments) {
    (drawing.canvas.*shape)(drawing.ReadArea(arguments), drawing.ReadInk(Text(arguments, 4)));
}

template <void (*grow)(Canvas&, Area, Ink, Dice&)>
void Grown(Drawing& drawing, const Arguments& arguments) {
    grow(drawing.canvas, drawing.ReadArea(arguments), drawing.ReadInk(Text(arguments, 4)), drawing.own);
}

// The number for this frame, from a movement that lists one for each.
int NumberOfFrame(Drawing& drawing, const Arguments& arguments) {
    drawing.Phase(int(arguments.size()));
    return Number(arguments, std::size_t(drawing.frame) % std::max<std::size_t>(1, arguments.size()));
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
    {"star",  // around a place, with an outer and an inner radius, turned by so many degrees
     [](Drawing& d, const Arguments& a) {
         const int points = Number(a, 4);
         std::vector<int> xy;
         for (int i = 0; i < points * 2; i++) {
             const float reach = float(Number(a, i % 2 ? 3 : 2) * d.zoom) / 100;
             const float angle = (float(i) / float(points) * 180 + float(Number(a, 5))) / 180 * 3.14159265f;
             xy.push_back(d.AcrossAt(Number(a, 0)) + int(std::lround(reach * std::sin(angle))));
             xy.push_back(d.DownAt(Number(a, 1)) - int(std::lround(reach * std::cos(angle))));
         }
         d.canvas.Polygon(xy, d.ReadInk(Text(a, 6)));
     }},
    {"dot",
     [](Drawing& d, const Arguments& a) {
         for (std::size_t i = 1; i + 1 < a.size(); i += 2)
             d.canvas.Put(d.AcrossAt(Number(a, i)), d.DownAt(Number(a, i + 1)), d.ReadInk(a[0]));
     }},
    {"limb",  // from one end to the other, each with its own thickness
     [](Drawing& d, const Arguments& a) {
         const auto end = [&](std::size_t i) {
             return Canvas::End{d.AcrossAt(Number(a, i)), d.DownAt(Number(a, i + 1)), Number(a, i + 2) * d.zoom / 100};
         };
         d.canvas.Limb(end(0), end(3), d.ReadInk(Text(a, 6)));
     }},
    {"let", [](Drawing& d, const Arguments& a) { d.lets.try_emplace(Text(a, 0), Text(a, 1)); }},  // the first counts
    {"fill",
     [](Drawing& d, const Arguments& a) {
         Paint(d.canvas, {0, 0, d.canvas.width, d.canvas.height}, PatternNamed(Text(a, 0)), d.ReadInk(Text(a, 1)),
               OptionalInk(d, a, 2), d.seed);
     }},
    {"spread",  // covers two tiles in each direction before it repeats
     [](Drawing& d, const Arguments& a) {
         d.canvas = Canvas(64, 64);
         Paint(d.canvas, {0, 0, 64, 64}, PatternNamed(Text(a, 0)), d.ReadInk(Text(a, 1)), OptionalInk(d, a, 2), d.seed,
               2);
     }},
    {"pat",
     [](Drawing& d, const Arguments& a) {
         Paint(d.canvas, d.ReadArea(a), PatternNamed(Text(a, 4)), d.ReadInk(Text(a, 5)), OptionalInk(d, a, 6), d.seed);
     }},
    {"coat",  // a ball with a pattern
     [](Drawing& d, const Arguments& a) {
         Canvas ball(d.canvas.width, d.canvas.height);
         const Area area = d.ReadArea(a);
         ball.Ball(area, d.ReadInk(Text(a, 5)));
         ball.onlyOver = true;
         Paint(ball, area, PatternNamed(Text(a, 4)), d.ReadInk(Text(a, 5)), OptionalInk(d, a, 6), d.seed);
         d.canvas.Blit(ball, 0, 0);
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
    {"crumble",  // removes so many percent of what has been drawn
     [](Drawing& d, const Arguments& a) {
         d.Settle();
         if (!std::exchange(d.isBare, true)) d.canvas.AddOutline();
         Motion::Crumble(d.canvas, Number(a, 0), d.seed);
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
    {"text", [](Drawing& d, const Arguments& a) { Write(d, a, Text(a, 3), 4); }},
    {"number", [](Drawing& d, const Arguments& a) { Write(d, a, d.number, 3); }},
    {"letter", [](Drawing& d, const Arguments& a) { Write(d, a, d.letter, 3); }},
    {"glyph", [](Drawing& d, const Arguments& a) { Glyph(d.canvas, d.own, d.ReadArea(a), d.ReadInk(Text(a, 4))); }},
    {"graffiti",
     [](Drawing& d, const Arguments& a) { Graffiti(d, d.ReadInk(Text(a, 0)), d.ReadInk(Text(a, 1)), Text(a, 2)); }},
    {"legs",
     [](Drawing& d, const Arguments& a) {
         DrawLegs(d, Number(a, 0), Number(a, 1), d.ReadInk(Text(a, 2)), a.size() > 3 ? Number(a, 3) : 4);
     }},
    {"feet",  // their height and length, and how far below the soles they are
     [](Drawing& d, const Arguments& a) {
         DrawFeet(d, d.ReadInk(Text(a, 0)), a.size() > 1 ? Number(a, 1) : 2, a.size() > 2 ? Number(a, 2) : 5,
                  a.size() > 3 ? Number(a, 3) : 0);
     }},
    {"skirt", [](Drawing& d, const Arguments& a) { DrawSkirt(d, d.ReadInk(Text(a, 0)), Number(a, 1), Number(a, 2)); }},
    {"when",
     [](Drawing& d, const Arguments& a) {
         const std::string& which = Text(a, 0);
         bool isNow = which == "all";
         for (std::size_t i = 0; i < a.size() && !isNow && which != "women"; i++) isNow = Number(a, i) == d.pose;
         d.isWaiting = which == "women" ? d.wearer != Wearer::Woman : !isNow;
     }},
    {"pick",  // runs one of several recipes, chosen by the rest of the name
     [](Drawing& d, const Arguments& a) {
         if (!a.empty()) d.Book().Run(d, a[d.variation / 7 % a.size()]);
     }},
    {"worn", [](Drawing& d, const Arguments& a) { ShowWorn(d, a.empty() ? "" : a[0]); }},
    {"block",
     [](Drawing& d, const Arguments& a) { d.canvas.Blit(d.Book().DrawIcon(*d.name), Number(a, 0), Number(a, 1)); }},
    {"show",  // the picture of a related item: for TrophyFishTuna that of FishTunaSmall
     [](Drawing& d, const Arguments& a) {
         const std::string rest = d.name->text.substr(std::min(Text(a, 0).size(), d.name->text.size()));
         d.canvas.Blit(d.Book().DrawIcon(BlockName(Text(a, 1) + rest + Text(a, 2))), Number(a, 3), Number(a, 4));
     }},
    {"face",  // an avatar's head: "face FaceGrin"
     [](Drawing& d, const Arguments& a) {
         constexpr int left = 14, top = 2;  // of the head in the whole figure
         d.canvas.Blit(DrawFigure(d.Book(), {}, 0, d.Book().FaceNamed(Text(a, 0))), d.left - left, d.top - top);
         d.isBare = true;
     }},
    {"blueprint",  // of the item in its name, or of another one
     [](Drawing& d, const Arguments& a) {
         DrawBlueprint(d, a.empty() ? d.name->text.substr(std::string_view("Blueprint").size()) : a[0]);
     }},
    {"item",  // any other item, as menus show it
     [](Drawing& d, const Arguments& a) {
         d.canvas.Blit(d.Book().DrawIcon(BlockName(Text(a, 0))), Number(a, 1) + d.left, Number(a, 2) + d.top);
     }},
    {"dressed",  // an avatar with its feet in that place, in these clothes: "dressed 16 40 FaceGrin HatElf CoatElf"
     [](Drawing& d, const Arguments& a) {
         const int x = Number(a, 0) + d.left - figureFeetX, y = Number(a, 1) + d.top - figureFeetY;
         std::vector<std::string> worn(a.begin() + 2, a.end());
         const bool hasFace = !worn.empty() && worn[0].starts_with("Face");
         Face face = hasFace ? d.Book().FaceNamed(worn[0]) : Face();
         if (hasFace) worn.erase(worn.begin());
         // With "frames 6" it is alive: it looks, blinks and talks, and then does the same while breathing out. "let
         // farArm 1" stretches that arm forward, -1 backward.
         const int doing = d.frame % 3;
         if (doing == 1) face["Eyeballs"] = 4, face["PupilLeft"] = face["PupilRight"] = -1, face["Eyelashes"] = 1;
         if (doing == 2) face["Mouth"] = 2;
         const Arms arms{.far = d.LetOf("farArm"), .near = d.LetOf("nearArm")};
         d.canvas.Blit(DrawFigure(d.Book(), worn, 0, face, d.frame / 3 % 2, arms), x, y);
         d.isBare = true;
     }},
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
    {"use",  // in "use Sign*" the star becomes the number in the name
     [](Drawing& d, const Arguments& a) {
         std::string heading = Text(a, 0);
         if (heading.ends_with('*')) heading.replace(heading.size() - 1, 1, d.number);
         d.Book().Run(d, heading);
     }},
    {"vary", [](Drawing& d, const Arguments& a) { d.Vary(d.ReadArea(a), d.ReadInk(Text(a, 4))); }},
    {"badge",
     [](Drawing& d, const Arguments& a) {
         d.badgeX = Number(a, 0), d.badgeY = Number(a, 1), d.badgeScale = a.size() > 2 ? Number(a, 2) : 1;
     }},
    {"size",
     [](Drawing& d, const Arguments& a) {
         d.cellsAcross = Number(a, 0), d.cellsDown = Number(a, 1);
         if (a.size() > 2) d.firstCell = Number(a, 2);
         d.canvas = Canvas(32 * d.cellsAcross, 32 * d.cellsDown);
         d.own = Dice(d.seed);  // so that all pieces show the same picture
     }},
    {"canvas", [](Drawing& d, const Arguments& a) { d.canvas = Canvas(Number(a, 0), Number(a, 1)); }},
    {"pivot", [](Drawing& d, const Arguments& a) { d.pivotX = Number(a, 0), d.pivotY = Number(a, 1); }},
    {"ink",
     [](Drawing& d, const Arguments& a) {
         const Ink ink = d.ReadInk(Text(a, 1));
         d.inks[Text(a, 0)] = ink.ramp;
     }},
    {"snow",  // covers whatever is open to the sky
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
    {"crown", Grown<Nature::Foliage>},
    {"canopy",
     [](Drawing& d, const Arguments& a) {
         Nature::Canopy(d.canvas, d.left, d.top, d.ReadInk(Text(a, 0)), Number(a, 1));
     }},
    {"blades", Grown<Nature::Blades>},
    {"bark", Grown<Nature::Bark>},
    {"boulder", Grown<Nature::Boulder>},
    {"jewel", [](Drawing& d, const Arguments& a) { Nature::Jewel(d.canvas, d.ReadArea(a), d.ReadInk(Text(a, 4))); }},
    {"turf",  // the picture becomes higher by the length of the tips
     [](Drawing& d, const Arguments& a) {
         const int tips = Number(a, 1);
         Canvas taller(d.canvas.width, d.canvas.height + tips);
         taller.Blit(d.canvas, 0, tips);
         Nature::Turf(taller, tips, d.ReadInk(a[0]), d.own);
         d.canvas = taller;
         d.isBare = true;
     }},
    {"frames", [](Drawing& d, const Arguments& a) { d.Phase(Number(a, 0)); }},  // "when 2" then means the third frame
    {"lit",  // the step that follows shows only while the block is switched on
     [](Drawing& d, const Arguments& a) {
         d.hasLitParts = true;
         if (d.isLit) d.Do(Text(a, 0), {a.begin() + 1, a.end()});
     }},
    {"bulb",  // that area is dark while the block is switched off
     [](Drawing& d, const Arguments& a) {
         d.hasLitParts = true;
         const Area area = d.ReadArea(a);
         for (int y = 0; y < area.height && !d.isLit; y++)
             for (int x = 0; x < area.width; x++) d.canvas.Shift(area.x + x, area.y + y, -2);
     }},
    {"glow", [](Drawing& d, const Arguments& a) { d.glowSize = Number(a, 0), d.glow = d.ReadInk(Text(a, 1)); }},
    {"flame",
     [](Drawing& d, const Arguments& a) {
         Motion::Flame(d.canvas, d.ReadArea(a), d.ReadInk(Text(a, 4)), d.ReadInk(Text(a, 5)), d.Phase(6));
     }},
    {"vortex",
     [](Drawing& d, const Arguments& a) {
         Motion::Vortex(d.canvas, d.ReadArea(a), d.ReadInk(Text(a, 4)), d.ReadInk(Text(a, 5)), d.Phase(8));
     }},
    {"flap",  // its width in each frame, in percent
     [](Drawing& d, const Arguments& a) {
         d.movements.push_back([width = float(NumberOfFrame(d, a)) / 100](Canvas& c) { Motion::Stretch(c, width, 1); });
     }},
    {"squash",  // its height
     [](Drawing& d, const Arguments& a) {
         d.movements.push_back(
             [height = float(NumberOfFrame(d, a)) / 100](Canvas& c) { Motion::Stretch(c, 1, height); });
     }},
    {"sway",
     [](Drawing& d, const Arguments& a) {
         d.movements.push_back([pixels = NumberOfFrame(d, a)](Canvas& c) { Motion::Lean(c, pixels); });
     }},
    {"spin",  // a disc; the number is the angle after which it looks the same again
     [](Drawing& d, const Arguments& a) { Motion::Spin(d.canvas, d.ReadArea(a), float(Number(a, 4)) * d.Phase(4)); }},
    {"roll",  // an area; the number is the distance after which it looks the same again
     [](Drawing& d, const Arguments& a) {
         Motion::Roll(d.canvas, d.ReadArea(a), int(float(Number(a, 4)) * d.Phase(8)));
     }},
    {"grow",  // sizes in percent for the numbers of a series: "grow 60 80 100"; without a number the last one
     [](Drawing& d, const Arguments& a) {
         const int number = d.number.empty() ? int(a.size()) : std::atoi(d.number.c_str());
         d.zoom = Number(a, std::size_t(std::clamp(number, 1, int(a.size())) - 1));
     }},
    {"stage",  // of an item that grows: "stage Companion" uses CompanionTwoB if the name ends with 2B
     [](Drawing& d, const Arguments& a) {
         constexpr const char* numbers[] = {"", "One", "Two", "Three", "Four", "Five", "Six", "Seven"};
         const std::string& name = d.name->text;
         const std::size_t digit = name.find_last_of("1234567");
         if (digit == std::string::npos) throw std::runtime_error(name + " has no number");
         d.Book().Run(d, Text(a, 0) + numbers[name[digit] - '0'] + name.substr(digit + 1));
     }},
    {"dyed", [](Drawing& d, const Arguments& a) { d.dyed = a.empty() ? "" : a[0]; }},
    {"zoom",  // scales everything that follows to so many percent, around a place
     [](Drawing& d, const Arguments& a) { d.zoom = Number(a, 0), d.middleX = Number(a, 1), d.middleY = Number(a, 2); }},
    {"floats", [](Drawing& d, const Arguments&) { d.middleY = 16; }},
    {"mirror", [](Drawing& d, const Arguments&) { d.canvas.Mirror(); }},
    {"pair",  // draws the picture so far a second time, behind itself: "pair 6 -4"
     [](Drawing& d, const Arguments& a) {
         d.canvas.AddOutline();
         Canvas both(d.canvas.width, d.canvas.height);
         both.Blit(d.canvas, Number(a, 0), Number(a, 1));
         for (int y = 0; y < both.height; y++)
             for (int x = 0; x < both.width; x++) both.Shift(x, y, -1);
         both.Blit(d.canvas, 0, 0);
         d.canvas = both;
         d.isBare = true;
     }},
    {"turn", [](Drawing& d, const Arguments&) { d.Settle(), d.canvas.Turn(); }},
    {"flip", [](Drawing& d, const Arguments&) { d.Settle(), Turning::Flip(d.canvas); }},
    {"upend", [](Drawing& d, const Arguments&) { d.Settle(), Turning::Upend(d.canvas); }},
    {"lean", [](Drawing& d, const Arguments& a) { d.Settle(), Turning::Lean(d.canvas, Number(a, 0)); }},
    {"bend", [](Drawing& d, const Arguments&) { Turning::Bend(d.canvas); }},
    {"rows",  // repeats the band from row 10 on, 8 high, between rows 0 and 32: "rows 10 8 0 32"
     [](Drawing& d, const Arguments& a) {
         Turning::RepeatRows(d.canvas, Number(a, 0), std::max(1, Number(a, 1)), Number(a, 2), Number(a, 3));
     }},
    {"columns",
     [](Drawing& d,
        const Arguments&
            a) { Turning::RepeatColumns(d.canvas, Number(a, 0), std::max(1, Number(a, 1)), Number(a, 2), Number(a, 3)); }},
    {"relief", [](Drawing& d, const Arguments&) { d.canvas.Relief(); }},
    {"over", [](Drawing& d, const Arguments&) { d.canvas.onlyOver = true; }},
    {"free", [](Drawing& d, const Arguments&) { d.canvas.onlyOver = false; }},
    {"bare", [](Drawing& d, const Arguments&) { d.isBare = true; }},
    {"dim", [](Drawing& d, const Arguments&) { d.isDim = true; }},
    {"bright", [](Drawing& d, const Arguments&) { d.isDim = false; }},
};
}  // namespace

void Drawing::Do(const std::string& verb, const Arguments& arguments) {
    const auto found = verbs.find(verb);
    if (found == verbs.end()) throw std::runtime_error("unknown verb");
    if (verb == "let") return found->second(*this, arguments);
    Arguments now;
    for (const std::string& argument : arguments) now.push_back(OfThisFrame(argument));
    found->second(*this, now);
}

// "4,6,7,6" has a value for each frame. In "12+arm-lift" the words stand for the values of a "let", or for 0.
std::string Drawing::OfThisFrame(const std::string& argument) {
    if (argument.find(',') != std::string::npos) {
        const auto values = Split(argument, ',');
        Phase(int(values.size()));
        return OfThisFrame(values[std::size_t(frame) % values.size()]);
    }
    const std::size_t word = argument.find_first_of("+-", 1);
    const bool startsWithNumber = std::isdigit(argument[0]) || (argument[0] == '-' && word != 1);
    if (word == std::string::npos || !startsWithNumber) return argument;
    int sum = std::stoi(argument);
    for (std::size_t from = word; from < argument.size();) {
        const std::size_t end = std::min(argument.find_first_of("+-", from + 1), argument.size());
        const std::string term = argument.substr(from + 1, end - from - 1);
        const int value = !term.empty() && term[0] <= '9' ? std::stoi(term) : LetOf(term);
        sum += argument[from] == '-' ? -value : value;
        from = end;
    }
    return std::to_string(sum);
}

int Drawing::LetOf(const std::string& word) {
    const auto known = lets.find(word);
    return known == lets.end() ? 0 : std::stoi(OfThisFrame(known->second));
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
    ink.ramp = own != inks.end() ? own->second : FindRamp(name);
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

void Drawing::StampBadge(const TextSprite& sprite, Ink ink) {
    TextSprite larger;
    std::size_t width = 0;
    for (const std::string& row : sprite.rows) {
        std::string wide;
        for (const char c : row) wide.append(std::size_t(badgeScale), c);
        larger.rows.insert(larger.rows.end(), std::size_t(badgeScale), wide);
        width = std::max(width, wide.size());
    }
    Stamp(larger, badgeX - int(width) / 2, badgeY - int(larger.rows.size()) / 2, ink);
}

float Drawing::Phase(int ownFrames) {
    frames = std::max(frames, ownFrames);
    return float(frame % frames) / float(frames);
}

void Drawing::Settle() {
    for (const auto& movement : std::exchange(movements, {})) movement(canvas);
}

Canvas Drawing::FinishCanvas() {
    Settle();
    if (!isBare) canvas.AddOutline();
    return canvas;
}

Picture Drawing::Finish() {
    Picture picture = FinishCanvas().ToPicture();
    if (!isDim) return picture;
    // Backgrounds have less contrast, and a cooler and darker colour.
    for (std::size_t i = 0; i < picture.rgba.size(); i += 4) {
        const Color seen{picture.rgba[i], picture.rgba[i + 1], picture.rgba[i + 2], 255};
        const int grey = (seen.r * 3 + seen.g * 6 + seen.b) / 10;
        const Color flat = Mix(seen, {std::uint8_t(grey), std::uint8_t(grey), std::uint8_t(grey), 255}, 0.25f);
        const Color dark = Mix(flat, {0x23, 0x20, 0x38, 255}, 0.46f);
        picture.rgba[i] = dark.r, picture.rgba[i + 1] = dark.g, picture.rgba[i + 2] = dark.b;
    }
    return picture;
}

void Drawing::Vary(Area area, Ink ink) {
    if (!variation || area.width <= 0 || area.height <= 0) return;
    constexpr int blockSized = 22;
    if (area.width >= blockSized && area.height >= blockSized && canvas.IsFilled(area)) {
        // A series goes through the ornaments in turn, so that no two of its blocks look alike.
        const int at = number.empty() ? int(variation % 1000) : int(seed % 1000) + std::atoi(number.c_str());
        return Ornament::Draw(canvas, area, ink, at, at / Ornament::count);
    }
    Dice dice(variation);
    const bool isWide = area.width >= 5 && area.height >= 5;
    const int layers = isWide || area.width * area.height < 30 ? 1 : 2;
    Canvas trims(canvas.width, canvas.height);
    for (int layer = 0; layer < layers; layer++) {
        const int kind = dice.Below(10), a = dice.Below(64), b = dice.Below(64);
        for (int y = 0; y < area.height; y++)
            for (int x = 0; x < area.width; x++)
                if (TrimCovers(kind, a, b, x, y, area)) trims.Put(area.x + x, area.y + y, ink, layer ? Shadow : Base);
    }
    // Only over what is drawn; where the ground has the same colour, darker.
    for (int y = area.y; y < area.y + area.height; y++)
        for (int x = area.x; x < area.x + area.width; x++) {
            const Pixel trim = trims.Get(x, y), ground = canvas.Get(x, y);
            if (!trim.ramp || !ground.ramp) continue;
            if (trim.ramp == ground.ramp)
                canvas.Shift(x, y, ground.shade > Shadow ? -2 : 2);
            else
                canvas.Put(x, y, {trim.ramp, trim.shade, ground.alpha < 255 ? ground.alpha : trim.alpha});
        }
}
