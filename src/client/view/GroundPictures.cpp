#include "client/view/GroundPictures.h"

#include <cstring>
#include <map>

#include "engine/draw/OptionalSprite.h"

namespace {
constexpr int size = 32;

// Heights along an edge, which end as they begin, so that neighbours meet.
constexpr std::string_view seams[] = {"44455566555443334455666655544444", "44333223345667765543322334566544",
                                      "44433445566654433344555665554444", "44567765432234567654333455433444"};
constexpr std::string_view outlines[] = {"22222333332222222333332222222222", "22222222233333332222222223333222"};
constexpr std::string_view caps[] = {"66677888877666677888999887766666", "66777777666778999988776667777666"};
constexpr std::string_view crests[] = {"33344455554443333222223334443333", "33322223334445555444333344443333"};
int At(std::string_view heights, int place) { return heights[std::size_t(std::clamp(place, 0, size - 1))] - '0'; }

struct Paint {
    int r, g, b;
};

struct Pixel {
    int x, y;  // from the tile's upper left corner
    // The distance from the side above, right, below or left, and the position along it.
    int Depth(int side) const { return side == 0 ? y : side == 1 ? size - 1 - x : side == 2 ? size - 1 - y : x; }
    int Along(int side) const { return side % 2 ? y : x; }
};

void Copy(const std::uint8_t* from, std::uint8_t* to) { std::memcpy(to, from, 4); }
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

const Sprite* SpriteOf(int kind, const char* folder) {
    return Sprites::FindOptional(std::string(folder) + GroundPictures::fromHardToSoft[kind - 1]);
}

// A kind's surface. "body/SoilBlock" is two tiles wide and high; without one, the block's own picture repeats.
struct Texture {
    Picture picture;
    Paint outline;  // its darkest tone, darker still
    Color average{0, 0, 0};

    explicit Texture(int kind) {
        const Sprite* sprite = SpriteOf(kind, "body/");
        if (!sprite) sprite = SpriteOf(kind, "blocks/");
        if (!sprite || int(sprite->size.x) % size || int(sprite->size.y) % size) return;
        picture = Sprites::PictureOf(*sprite);
        Paint darkest{255, 255, 255};
        for (int i = 0; i < picture.width * picture.height; i++) {
            const std::uint8_t* pixel = picture.Pixel(i % picture.width, i / picture.width);
            average = {average.r + float(pixel[0]), average.g + float(pixel[1]), average.b + float(pixel[2])};
            if (pixel[3] == 255 && pixel[0] + pixel[1] + pixel[2] < darkest.r + darkest.g + darkest.b)
                darkest = {pixel[0], pixel[1], pixel[2]};
        }
        outline = {darkest.r * 5 / 10, darkest.g * 5 / 10, darkest.b * 6 / 10};
        const auto full = float(picture.width * picture.height * 255);
        average = {average.r / full, average.g / full, average.b / full};
    }
    const std::uint8_t* Pixel(std::uint8_t place, int x, int y) const {
        return picture.Pixel((x + place % 2 * size) % picture.width, (y + (1 - place / 2) * size) % picture.height);
    }
    static const Texture& Of(int kind) {
        static std::map<int, Texture> known;
        return known.try_emplace(kind, kind).first->second;
    }
};

// What lies on top: rounded snow with a blue shade below, a light wave of sand, or an edge that catches the light.
struct Top {
    std::string_view kind;
    const std::string_view* heights;
    Paint light, middle, shade;
};
constexpr Top tops[] = {{"SnowBlock", caps, {255, 255, 255}, {240, 248, 255}, {140, 172, 214}},
                        {"Sand", crests, {255, 244, 196}, {250, 226, 160}, {196, 146, 88}},
                        {"Marble", crests, {255, 255, 255}, {240, 240, 244}, {158, 163, 186}},
                        {"Ice", crests, {240, 252, 255}, {206, 238, 250}, {110, 160, 200}}};

// How far a floor rises next to a wall, or a roof comes down there; and how far it falls where it ends in free air.
int RiseAt(int away, bool isRoof) {
    const float width = isRoof ? 11 : 20, part = 1 - float(away) / width;
    return part > 0 ? int((isRoof ? 7.0f : 13.0f) * part * part + 0.5f) : 0;
}
int FallAt(int away, bool isRoof) {
    const float radius = isRoof ? 8 : 11, rest = radius - float(away) - 0.5f;
    return rest > 0 ? int(radius - std::sqrt(radius * radius - rest * rest) + 0.5f) : 0;
}

class Painter {
public:
    Painter(const Sprite& plain, int kind, const GroundPictures::Surroundings& around)
        : around(around),
          picture(Sprites::PictureOf(plain)),
          left(int(plain.pivot.x)),
          upper(picture.height - int(plain.pivot.y) - size) {
        rims[0] = RimOf(kind);
    }
    Picture Finish() {
        if (around.softer != decltype(around.softer){}) FlowOver();
        if (!around.air) return std::move(picture);
        DrawEdges();
        for (const int side : {0, 2})
            if (IsAir(side)) Bend(side);
        return std::move(picture);
    }

private:
    struct Rim {
        const Top* top = nullptr;
        Paint outline{};
    };
    static Rim RimOf(int kind) {
        if (!kind) return {};
        const auto* top = std::ranges::find(tops, GroundPictures::fromHardToSoft[kind - 1], &Top::kind);
        return {top == std::end(tops) ? nullptr : top, Texture::Of(kind).outline};
    }

    bool IsAir(int side) const { return around.air >> side & 1; }
    bool IsHeaped(int side, bool isSecondEnd) const {
        return around.heaps & GroundPictures::HeapBit(side, isSecondEnd);
    }
    std::uint8_t* At(Pixel p) { return picture.Pixel(left + p.x, upper + p.y); }

    // How far a pixel is inside a rounded shape, given its distance from each side; negative outside.
    static float Inside(const std::array<float, 4>& depths, float radius) {
        float nearest = *std::ranges::min_element(depths);
        for (std::size_t side = 0; side < 4; side++) {
            const float a = radius - depths[side], b = radius - depths[(side + 1) % 4];
            if (a > 0 && b > 0) nearest = std::min(nearest, radius - std::sqrt(a * a + b * b));
        }
        return nearest;
    }

    void FlowOver() {
        std::array<const Texture*, 8> soft{};
        for (std::size_t side = 0; side < soft.size(); side++) {
            if (!around.softer[side]) continue;
            const Texture& texture = Texture::Of(around.softer[side]);
            if (texture.picture.width) soft[side] = &texture;
            rims[side + 1] = RimOf(around.softer[side]);
        }
        for (int i = 0; i < size * size; i++) {
            const Pixel p{i % size, i / size};
            std::array<float, 4> depths;
            for (int side = 0; side < 4; side++)
                depths[std::size_t(side)] =
                    soft[std::size_t(side)]
                        ? float(p.Depth(side) -
                                ::At(seams[(around.shape * 3 + around.place + side) % 4], p.Along(side)))
                        : 100;
            float inside = Inside(depths, 6 + float(around.shape) * 2);
            auto nearest = std::size_t(std::ranges::min_element(depths) - depths.begin());
            for (int corner = 0; corner < 4; corner++) {
                if (!soft[std::size_t(corner + 4)]) continue;
                const auto a = float(p.Depth(corner)), b = float(p.Depth((corner + 1) % 4));
                const float away = std::sqrt(a * a + b * b) - 3;
                if (away >= inside) continue;
                inside = away;
                nearest = std::size_t(corner + 4);
            }
            if (inside < 0) {
                Copy(soft[nearest]->Pixel(around.place, p.x, p.y), At(p));
                owners[std::size_t(i)] = std::uint8_t(nearest + 1);
            } else if (inside < 1.5f) {
                Shade(At(p), 0.8f);
            }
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
    // A wall has no outline behind ground that has slid down.
    bool IsBehindHeap(int side, Pixel p) const {
        return side % 2 && ((IsHeaped(side, false) && p.y < RiseAt(0, true)) ||
                            (IsHeaped(side, true) && size - 1 - p.y < RiseAt(0, false)));
    }

    void DrawEdges() {
        const bool hasTurf = upper > 0 || (!rims[0].top && IsAir(0) && picture.height > size);
        for (int i = 0; i < size * size; i++) {
            const Pixel p{i % size, i / size};
            int inside = 100, outlineWidth = 2;
            for (int side = 0; side < 4; side++) {
                if (!IsAir(side) || IsBehindHeap(side, p)) continue;
                inside = std::min(inside, p.Depth(side));
                if (p.Depth(side) < 3) outlineWidth = ::At(outlines[around.place % 2], p.Along(side));
            }
            std::uint8_t* pixel = At(p);
            if (hasTurf && p.y < 6) continue;
            const auto& [top, outline] = rims[owners[std::size_t(i)]];
            if (top && IsAir(0)) {
                const int height = ::At(top->heights[around.place % 2], p.x);
                if (p.y <= height) {
                    Set(pixel, p.y >= height - 1 || !inside ? top->shade : p.y < 2 ? top->light : top->middle);
                    continue;
                }
                if (p.y == height + 1) Shade(pixel, 0.85f);
            }
            if (inside < outlineWidth || IsInCorner(p))
                Set(pixel, outline);
            else if (inside < outlineWidth + 2)
                Shade(pixel, 0.85f);
        }
    }

    // Bends the floor or the roof: it rises next to walls and falls where it ends; deeper pixels move less.
    void Bend(int side) {
        const bool isRoof = side == 2;
        const bool fallsLeft = IsAir(3) && IsAir(isRoof ? 6 : 7), fallsRight = IsAir(1) && IsAir(isRoof ? 5 : 4);
        const Picture level = picture;
        const auto row = [&](int depth) { return upper + (isRoof ? size - 1 - depth : depth); };
        for (int x = 0; x < size; x++) {
            const int fromRight = size - 1 - x;
            int lift = 0;
            if (IsHeaped(side, false)) lift += RiseAt(x, isRoof);
            if (IsHeaped(side, true)) lift += RiseAt(fromRight, isRoof);
            if (fallsLeft) lift -= FallAt(x, isRoof);
            if (fallsRight) lift -= FallAt(fromRight, isRoof);
            for (int depth = isRoof ? 0 : -upper; lift && depth < size; depth++) {
                const int from = depth + lift * (size - 1 - std::max(0, depth)) / (size - 1);
                std::uint8_t* pixel = picture.Pixel(left + x, row(depth));
                if (from < (isRoof ? 0 : -upper))
                    std::fill_n(pixel, 4, std::uint8_t(0));
                else
                    Copy(level.Pixel(left + x, row(std::min(from, size - 1))), pixel);
            }
        }
    }

    const GroundPictures::Surroundings& around;
    Picture picture;
    int left, upper;  // where the tile begins in it
    // Each kind of ground has its own edge towards free air: first the block's own, then those of the kinds that flow
    // in from each side.
    std::array<Rim, 9> rims{};
    std::array<std::uint8_t, std::size_t(size* size)> owners{};  // the rim that each pixel belongs to
};

// Draws what has slid down the walls onto the floor, or rounds off the roof, in the free tile next to it.
void DrawHeaps(Picture& picture, const GroundPictures::Corners::Edge& edge, bool isRoof) {
    if (!edge.left && !edge.right) return;
    const auto air = std::uint8_t(isRoof ? 1 << 2 : 1);
    const Sprite* sprite = GroundPictures::Find(*edge.block, edge.kind, {.air = air, .place = edge.place});
    const Picture level = Sprites::PictureOf(*sprite);
    const int upper = level.height - int(sprite->pivot.y) - size, tips = isRoof ? 0 : upper;
    for (int x = 0; x < size; x++) {
        const int rise = std::max(edge.left ? RiseAt(x, isRoof) : 0, edge.right ? RiseAt(size - 1 - x, isRoof) : 0);
        for (int up = 1; rise && up <= rise + tips; up++) {
            const int depth = rise - up;
            const std::uint8_t* from =
                level.Pixel(int(sprite->pivot.x) + x, upper + (isRoof ? size - 1 - depth : depth));
            if (from[3]) Copy(from, picture.Pixel(x, isRoof ? up - 1 : size - up));
        }
    }
}
}  // namespace

// Red and green fade before blue, but warm colours stay warm.
Color GroundPictures::DuskOf(int kind) {
    const Color& own = Texture::Of(kind).average;
    return {0.05f + 0.25f * std::max(0.0f, own.r - own.b), 0.04f, 0.03f + 0.27f * own.b};
}
Color GroundPictures::TintOf(int kind, float darkness) {
    const Color &own = Texture::Of(kind).average, dusk = DuskOf(kind);
    const auto left = [&](float light, float dark) { return 1 - darkness + darkness * dark / std::max(light, 0.1f); };
    return {left(own.r, dusk.r), left(own.g, dusk.g), left(own.b, dusk.b)};
}

const Sprite* GroundPictures::Plain(const Sprite& block, int kind, std::uint8_t place) {
    static std::map<std::pair<const Sprite*, std::uint8_t>, const Sprite*> made;
    const auto [found, isNew] = made.try_emplace({&block, place}, &block);
    const Sprite* usual = isNew && kind ? SpriteOf(kind, "blocks/") : nullptr;
    if (!usual || Texture::Of(kind).picture.width <= size) return found->second;
    // Anything in the ground, or growing on it, stays as it is.
    const Picture same = Sprites::PictureOf(*usual);
    Picture picture = Sprites::PictureOf(block);
    const int left = int(block.pivot.x), upper = picture.height - int(block.pivot.y) - size;
    for (int i = 0; i < size * size; i++) {
        const int x = i % size, y = i / size;
        std::uint8_t* pixel = picture.Pixel(left + x, upper + y);
        if (std::equal(pixel, pixel + 4, same.Pixel(x, y))) Copy(Texture::Of(kind).Pixel(place, x, y), pixel);
    }
    if (const Sprite* sprite = Sprites::Add("", picture, block.pivot, block.pixelsPerUnit)) found->second = sprite;
    return found->second;
}

const Sprite* GroundPictures::Find(const Sprite& block, int kind, const Surroundings& around) {
    static std::map<std::pair<const Sprite*, Surroundings>, const Sprite*> made;
    constexpr std::size_t mostPictures = 12000;  // so that weeks of digging don't fill the memory
    const Sprite* plain = Plain(block, kind, around.place);
    if (!around.air && around.softer == decltype(around.softer){}) return plain;
    const auto found = made.find({&block, around});
    if (found != made.end()) return found->second;
    if (made.size() >= mostPictures) return plain;
    const Sprite* sprite = Sprites::Add("", Painter(*plain, kind, around).Finish(), plain->pivot, plain->pixelsPerUnit);
    return made[{&block, around}] = sprite ? sprite : plain;
}

const Sprite* GroundPictures::Fringe(const Surroundings& around) {
    static const Sprite* nothing = Sprites::Add("", Picture(size, size));
    const Surroundings solid{.softer = around.softer, .place = around.place};
    const Sprite* found = nothing ? Find(*nothing, 0, solid) : nullptr;
    return found == nothing ? nullptr : found;
}

const Sprite* GroundPictures::Find(const Corners& corners) {
    static std::map<Corners, const Sprite*> made;
    const auto [found, isNew] = made.try_emplace(corners, nullptr);
    if (!isNew || corners == Corners()) return found->second;
    Picture picture(size, size);
    DrawHeaps(picture, corners.floor, false);
    DrawHeaps(picture, corners.roof, true);
    return found->second = Sprites::Add("", picture);
}
