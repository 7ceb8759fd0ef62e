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
    float depth = 0;  // smaller lies in front
};

enum class Blend : std::uint8_t { Alpha, Additive };

// A colour change without limits: values beyond 0..1 are clamped only in the finished picture.
struct ColorShift {
    float hue = 0, saturation = 0, lightness = 0;
    constexpr bool operator==(const ColorShift&) const = default;
    // In the tables' measure: -180 to 180 degrees, the others -100 to 100.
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
    int clip = 0;  // where it is seen: what AddClip or AddMask gave; 0 is everywhere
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
    // Where the finished picture's pixels stand in the list's measure, for what should be sharp.
    Vector2 pixelOrigin;  // the lower left corner of the lower left pixel
    float pixelsPerUnit = 1;
    Vector2 ToPixels(Vector2 point) const { return (point - pixelOrigin) * pixelsPerUnit; }
    Vector2 FromPixels(Vector2 pixel) const { return pixel / pixelsPerUnit + pixelOrigin; }

    void Clear();
    Quad& Add(SortKey key);  // a new one, which the caller fills in whole before he adds another
    void Add(const Quad& quad, SortKey key) { Add(key) = quad; }
    // The sprite around its pivot at `place`.
    void Add(const Sprite& sprite, Vector2 place, SortKey key, const SpriteLook& look = {});
    void Fill(const Rect& area, SortKey key, Color color);  // nothing for an empty one
    // A surface that the sprite covers again and again, moved by a part of its size: flowing water, a conveyor.
    // `times` says how often it fits into the quad, whose `part` doesn't matter.
    void AddFlowing(const Quad& quad, const Sprite& sprite, Vector2 times, Vector2 move, SortKey key);
    // From one point to another, `width` wide; the sprite's width lies along the way and repeats. Without one it is
    // plain.
    void AddLine(Vector2 from, Vector2 to, float width, const Sprite* sprite, float move, SortKey key, Color tint = {});

    int AddClip(const Rect& rect);  // in the list's own measure
    const Rect& Clip(int clip) const { return clips[std::size_t(clip)].rect; }
    // What uses the mask is seen where its picture is opaque, or only elsewhere; and inside the other clip.
    int AddMask(const Quad& picture, bool outside = false, int clip = 0);
    struct ClipArea {
        Rect rect;
        Quad mask;
        bool hasRect = false, hasMask = false, outside = false;
    };
    const std::vector<ClipArea>& Clips() const { return clips; }

    // The quads in the order of drawing.
    void Sort();
    int Count() const { return int(keys.Count()); }
    const Quad& operator[](int index) const { return quads[std::size_t(keys[std::size_t(index)] & indexMask)]; }

private:
    static constexpr std::uint64_t indexMask = (1 << 18) - 1;  // 262,144 quads; what is too many isn't drawn
    Stock<Quad> quads;
    Stock<std::uint64_t> keys;  // layer 6 bits, order 16, depth 24, index 18
    std::vector<ClipArea> clips{ClipArea{}};
};
