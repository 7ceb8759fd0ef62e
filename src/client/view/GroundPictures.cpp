#include "client/view/GroundPictures.h"

#include <map>

#include "engine/draw/OptionalSprite.h"

namespace {
constexpr int size = 32;

// Heights along an edge, which end as they begin, so that neighbours meet.
constexpr std::string_view seams[] = {"44455566555443334455666655544444", "44433445566654433344555665554444"};
constexpr std::string_view outlines[] = {"22222333332222222333332222222222", "22222222233333332222222223333222"};
constexpr std::string_view caps[] = {"66677888877666677888999887766666", "66777777666778999988776667777666"};
constexpr std::string_view crests[] = {"33344455554443333222223334443333", "33322223334445555444333344443333"};
int At(std::string_view heights, int place) { return heights[std::size_t(std::clamp(place, 0, size - 1))] - '0'; }

struct Paint {
    int r, g, b;
};

struct Pixel {
    int x, y;  // from the tile's upper left corner
    // From the side above, right, below or left, and along it.
    int Depth(int side) const { return side == 0 ? y : side == 1 ? size - 1 - x : side == 2 ? size - 1 - y : x; }
    int Along(int side) const { return side % 2 ? y : x; }
};

void Shade(std::uint8_t* pixel, float light) {
    // Shadows lean towards blue.
    for (int i = 0; i < 3; i++)
        pixel[i] =
            std::uint8_t(std::clamp(float(pixel[i]) * (light < 1 && i == 2 ? light + 0.08f : light), 0.0f, 255.0f));
}

void Set(std::uint8_t* pixel, Paint paint) {
    pixel[0] = std::uint8_t(paint.r);
    pixel[1] = std::uint8_t(paint.g);
    pixel[2] = std::uint8_t(paint.b);
    pixel[3] = 255;
}

// The darkest tone of the whole picture, darker still.
Paint OutlineOf(const Picture& picture) {
    Paint darkest{255, 255, 255};
    for (int i = 0; i < picture.width * picture.height; i++) {
        const std::uint8_t* pixel = picture.Pixel(i % picture.width, i / picture.width);
        if (pixel[3] == 255 && pixel[0] + pixel[1] + pixel[2] < darkest.r + darkest.g + darkest.b)
            darkest = {pixel[0], pixel[1], pixel[2]};
    }
    return {darkest.r * 5 / 10, darkest.g * 5 / 10, darkest.b * 6 / 10};
}

// What lies on top: rounded snow with a blue shade below, or a light wave of sand.
struct Top {
    std::string_view kind;
    const std::string_view* heights;
    Paint light, middle, shade;
};
constexpr Top tops[] = {{"SnowBlock", caps, {255, 255, 255}, {240, 248, 255}, {140, 172, 214}},
                        {"Sand", crests, {255, 244, 196}, {250, 226, 160}, {196, 146, 88}}};

const Sprite* SpriteOf(int kind) {
    return Sprites::FindOptional(std::string("blocks/") + GroundPictures::fromHardToSoft[kind - 1]);
}

class Painter {
public:
    Painter(const Sprite& plain, int kind, const GroundPictures::Surroundings& around)
        : around(around),
          picture(Sprites::PictureOf(plain)),
          left(int(plain.pivot.x)),
          upper(picture.height - int(plain.pivot.y) - size) {
        if (!kind) return;
        const std::string_view name = GroundPictures::fromHardToSoft[kind - 1];
        for (const Top& each : tops)
            if (each.kind == name) top = &each;
        const Sprite* whole = SpriteOf(kind);
        outline = OutlineOf(whole ? Sprites::PictureOf(*whole) : picture);
    }
    Picture Finish() {
        if (around.softer != decltype(around.softer){}) FlowOver();
        if (around.air) DrawEdges();
        return std::move(picture);
    }

private:
    bool IsAir(int side) const { return around.air >> side & 1; }
    std::uint8_t* At(Pixel p) { return picture.Pixel(left + p.x, upper + p.y); }

    // How far the pixel lies inside of a rounded shape, from where it begins on each side; negative outside.
    static float Inside(const std::array<float, 4>& depths, float radius) {
        float nearest = *std::ranges::min_element(depths);
        for (std::size_t side = 0; side < 4; side++) {
            const float a = radius - depths[side], b = radius - depths[(side + 1) % 4];
            if (a > 0 && b > 0) nearest = std::min(nearest, radius - std::sqrt(a * a + b * b));
        }
        return nearest;
    }

    void FlowOver() {
        std::array<Picture, 8> soft;
        for (std::size_t side = 0; side < soft.size(); side++) {
            if (!around.softer[side]) continue;
            const Sprite* sprite = SpriteOf(around.softer[side]);
            if (sprite && sprite->size == Vector2{size, size}) soft[side] = Sprites::PictureOf(*sprite);
        }
        for (int i = 0; i < size * size; i++) {
            const Pixel p{i % size, i / size};
            std::array<float, 4> depths;
            for (int side = 0; side < 4; side++)
                depths[std::size_t(side)] = soft[std::size_t(side)].width
                                                ? float(p.Depth(side) - ::At(seams[around.variant], p.Along(side)))
                                                : 100;
            float inside = Inside(depths, 8);
            auto nearest = std::size_t(std::ranges::min_element(depths) - depths.begin());
            for (int corner = 0; corner < 4; corner++) {
                if (!soft[std::size_t(corner + 4)].width) continue;
                const auto a = float(p.Depth(corner)), b = float(p.Depth((corner + 1) % 4));
                const float away = std::sqrt(a * a + b * b) - 3;
                if (away >= inside) continue;
                inside = away;
                nearest = std::size_t(corner + 4);
            }
            if (inside < 0)
                std::copy_n(soft[nearest].Pixel(p.x, p.y), 4, At(p));
            else if (inside < 1.5f)
                Shade(At(p), 0.65f);
        }
    }

    // Where air touches only a corner, the outlines of two neighbours meet.
    bool IsInCorner(Pixel p) const {
        for (int corner = 0; corner < 4; corner++) {
            const int next = (corner + 1) % 4;
            if (IsAir(4 + corner) && !IsAir(corner) && !IsAir(next) && p.Depth(corner) < 2 && p.Depth(next) < 2)
                return true;
        }
        return false;
    }

    void DrawEdges() {
        constexpr float cornerRadius = 5;
        const bool isCapped = top && IsAir(0);
        const bool hasTurf = upper > 0 || (!top && IsAir(0) && picture.height > size);
        for (int i = 0; i < size * size; i++) {
            const Pixel p{i % size, i / size};
            std::array<float, 4> depths;
            float outlineWidth = 2;
            for (int side = 0; side < 4; side++) {
                const float depth = IsAir(side) ? float(p.Depth(side)) : 100;
                depths[std::size_t(side)] = depth;
                if (depth < 3) outlineWidth = float(::At(outlines[around.variant], p.Along(side)));
            }
            const float inside = Inside(depths, cornerRadius);
            std::uint8_t* pixel = At(p);
            if (hasTurf && p.y < 6) continue;
            if (isCapped) {
                const int height = ::At(top->heights[around.variant], p.x);
                if (inside >= 0 && p.y <= height) {
                    Set(pixel, p.y >= height - 1 ? top->shade : p.y < 2 ? top->light : top->middle);
                    if (inside < 1) Set(pixel, top->shade);
                    continue;
                }
                if (p.y == height + 1) Shade(pixel, 0.85f);
            }
            if (inside < 0)
                std::fill_n(pixel, 4, std::uint8_t(0));
            else if (inside < outlineWidth || IsInCorner(p))
                Set(pixel, outline);
            else if (inside < outlineWidth + 2)
                Shade(pixel, 0.85f);
        }
    }

    const GroundPictures::Surroundings& around;
    Picture picture;
    int left, upper;  // where the tile begins in it
    const Top* top = nullptr;
    Paint outline{};
};
}  // namespace

const Sprite* GroundPictures::Find(const Sprite& plain, int kind, const Surroundings& around) {
    static std::map<std::pair<const Sprite*, Surroundings>, const Sprite*> made;
    constexpr std::size_t mostPictures = 6000;  // who digs for weeks doesn't fill the memory
    if (!around.air && around.softer == decltype(around.softer){}) return &plain;
    const auto found = made.find({&plain, around});
    if (found != made.end()) return found->second;
    if (made.size() >= mostPictures) return &plain;
    const Sprite* sprite = Sprites::Add("", Painter(plain, kind, around).Finish(), plain.pivot, plain.pixelsPerUnit);
    return made[{&plain, around}] = sprite ? sprite : &plain;
}

const Sprite* GroundPictures::Fringe(const Surroundings& around) {
    static const Sprite* nothing = Sprites::Add("", Picture(size, size));
    const Surroundings solid{.softer = around.softer, .variant = around.variant};
    const Sprite* found = nothing ? Find(*nothing, 0, solid) : nullptr;
    return found == nothing ? nullptr : found;
}
