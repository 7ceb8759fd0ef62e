// What one camera will show: quads with sort keys. Features fill it; only the renderer reads it.
#pragma once
#include <cstdint>
#include <vector>

#include "base/Vectors.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Stock.h"

// The order of drawing: layer first, then order, then depth (farther first), then the order of adding.
struct SortKey {
    int layer = 0;    // 0 to 63
    int order = 0;    // 16 bits, signed
    float depth = 0;  // smaller is in front
};

enum class Blend : std::uint8_t { Alpha, Additive };

// A colour change without limits: values beyond 0..1 are clamped only in the finished picture.
struct ColorShift {
    float hue = 0, saturation = 0, lightness = 0;
    constexpr bool operator==(const ColorShift&) const = default;
    // In the units of the tables: the hue from -180 to 180 degrees, the others from -100 to 100.
    static constexpr ColorShift FromHSL(int hue, int saturation, int lightness) {
        return {float(hue) / 360, float(saturation) / 100, float(lightness) / 100};
    }
};

struct Quad {
    Vector2 corner, right, up;  // the lower left corner, and the two edges that leave it
    Rect part;                  // of the page, in pixels from its top left corner
    int page = 0;
    Color tint;
    ColorShift shift;
    Blend blend = Blend::Alpha;
    int clip = 0;  // where it is visible: a result of AddClip or AddMask; 0 is everywhere
};

struct SpriteLook {
    Color tint;
    ColorShift shift;
    Vector2 scale{1, 1};  // around the sprite's pivot
    float rotation = 0;   // degrees, around the same
    Blend blend = Blend::Alpha;
};

class DrawList {
public:
    // Where the finished picture's pixels are in the list's units, for drawing sharply.
    Vector2 pixelOrigin;  // the lower left corner of the lower left pixel
    float pixelsPerUnit = 1;
    Vector2 ToPixels(Vector2 point) const { return (point - pixelOrigin) * pixelsPerUnit; }
    Vector2 FromPixels(Vector2 pixel) const { return pixel / pixelsPerUnit + pixelOrigin; }

    void Clear();
    Quad& Add(SortKey key);  // a new one; the caller must fill it in completely before adding another
    void Add(const Quad& quad, SortKey key) { Add(key) = quad; }
    // The sprite around its pivot at `place`.
    void Add(const Sprite& sprite, Vector2 place, SortKey key, const SpriteLook& look = {});
    void Fill(const Rect& area, SortKey key, Color color);  // draws nothing if the area is empty
    // A surface tiled with the sprite, and shifted by a fraction of its size: flowing water, a conveyor. `times` is how
    // often the sprite fits into the quad, whose `part` is ignored.
    void AddFlowing(const Quad& quad, const Sprite& sprite, Vector2 times, Vector2 move, SortKey key);
    // A line from one point to another. The sprite's width runs along it and repeats; without a sprite it is plain.
    void AddLine(Vector2 from, Vector2 to, float width, const Sprite* sprite, float move, SortKey key, Color tint = {});

    int AddClip(const Rect& rect);  // in the list's own units
    const Rect& Clip(int clip) const { return clips[std::size_t(clip)].rect; }
    // Quads with this clip show where the mask's picture is opaque, or isn't if `outside`; and only inside `clip`.
    int AddMask(const Quad& picture, bool outside = false, int clip = 0);
    struct ClipArea {
        Rect rect;
        Quad mask;
        bool hasRect = false, hasMask = false, outside = false;
    };
    const std::vector<ClipArea>& Clips() const { return clips; }

    // Puts the quads in the order of drawing.
    void Sort();
    int Count() const { return int(keys.Count()); }
    const Quad& operator[](int index) const { return quads[std::size_t(keys[std::size_t(index)] & indexMask)]; }

private:
    static constexpr std::uint64_t indexMask = (1 << 18) - 1;  // 262,144 quads; any more aren't drawn
    Stock<Quad> quads;
    Stock<std::uint64_t> keys;  // layer 6 bits, order 16, depth 24, index 18
    std::vector<ClipArea> clips{ClipArea{}};
};
