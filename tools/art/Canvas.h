// Pictures are drawn here, with pixels of a ramp and a shade, and with light from the upper left. Coordinates count
// from the top left corner. On a canvas that wraps, tiles join: whatever leaves on one side comes back on the other.
#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "Palette.h"
#include "engine/draw/Picture.h"

struct Pixel {
    const Ramp* ramp = nullptr;  // null: nothing here
    std::int8_t shade = Base;
    std::uint8_t alpha = 255;
};

// What a shape is drawn with: a fixed shade, or the shape's own shading.
struct Ink {
    const Ramp* ramp = nullptr;
    int shade = -1;
    int alpha = 255;
};

struct Area {
    int x = 0, y = 0, width = 0, height = 0;
};

// Random numbers that are the same on every machine, as pictures mustn't change between builds.
struct Dice {
    std::uint64_t state;
    explicit Dice(std::uint64_t seed) : state(seed * 0x9e3779b97f4a7c15u + 0x1234567u) { Next(); }
    std::uint32_t Next() {
        state ^= state << 13, state ^= state >> 7, state ^= state << 17;
        return std::uint32_t(state >> 24);
    }
    int Below(int limit) { return limit <= 0 ? 0 : int(Next() % std::uint32_t(limit)); }
    bool Chance(int percent) { return Below(100) < percent; }
};
std::uint64_t HashOf(std::string_view text);

class Canvas {
public:
    int width, height;
    bool wraps = false;
    bool onlyOver = false;  // shapes only cover what is already drawn

    Canvas(int width, int height) : width(width), height(height), pixels(std::size_t(width * height)) {}

    bool Contains(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
    Pixel Get(int x, int y) const;  // nothing outside
    bool IsFilled(int x, int y) const { return Get(x, y).ramp; }
    bool IsFilled(Area area) const;  // all of it
    void Put(int x, int y, Ink ink, int ownShade = Base);
    void Clear(int x, int y);
    void Shift(int x, int y, int shades);  // lighter or darker

    // Shapes; each shades itself unless the ink names a shade.
    void Flat(Area area, Ink ink);
    void Box(Area area, Ink ink);   // lit upper and left edges, dark lower and right ones
    void Ball(Area area, Ink ink);  // an ellipse, lit like a ball
    void Disc(Area area, Ink ink);
    void Ring(Area area, Ink ink);
    void Post(Area area, Ink ink);  // an upright cylinder
    void Bar(Area area, Ink ink);   // a horizontal one
    void Line(int x1, int y1, int x2, int y2, Ink ink);
    struct End {
        int x, y, thickness;
    };
    void Limb(End from, End to, Ink ink);  // round at both ends, and lit like a ball
    void Polygon(const std::vector<int>& xy, Ink ink);

    // These change what has been drawn.
    void Relief();      // edges towards the light become lighter, the others darker
    void AddOutline();  // a dark rim around the figure, in the colour of what it surrounds
    void Mirror();      // the left half again on the right
    void Turn();        // by a quarter, clockwise
    void Blit(const Canvas& other, int x, int y);
    Area Bounds() const;  // of what is drawn

    Canvas TakeOut(const Ramp* ramp, const Ramp* instead);  // removes its pixels; returns them in another ramp

    Picture ToPicture() const;

private:
    std::vector<Pixel> pixels;
    Pixel* At(int x, int y);
};
