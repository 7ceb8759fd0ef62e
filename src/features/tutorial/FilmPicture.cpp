#include "features/tutorial/FilmPicture.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Clock.h"

namespace {
// All lengths are in art pixels, of which the view has this many rows.
constexpr float rowsInView = 360, tile = 32;
constexpr float groundAt = 66;  // above the screen's lower edge, and clear of the black bar

enum class Coming { Stands, Falls, Grows, Lights };
struct Thing {
    const char* picture;
    Vector2 place;  // of its lower left corner, from the middle of the ground
    Coming coming = Coming::Stands;
    float after = -1;  // seconds after the voice's pause; below 0: there from the start
    float size = 1;
    int frames = 1;
};
struct Shot {
    std::vector<Thing> things;
    float speed = 0;          // of things nearby, in pixels a second
    bool hasLand = false;     // hills behind it, and ground below
    int hill = 0;             // height in the middle, in tiles
    bool turnsWhite = false;  // until nothing else is seen
};

constexpr float island = 64;  // in the sky, twice as large as elsewhere
const Shot shots[] = {
    {},
    {.things = {{"blocks/SoilBlock", {-32, island}, Coming::Falls, -1, 2},
                {"blocks/SoilBlock", {32, island}, Coming::Falls, 0, 2},
                {"blocks/SoilBlock", {-96, island}, Coming::Falls, 0.25f, 2},
                {"blocks/SoilBlock", {96, island}, Coming::Falls, 0.4f, 2},
                {"blocks/SoilBlock", {-160, island}, Coming::Falls, 0.55f, 2},
                {"blocks/SoilBlock.top", {-160, island}, Coming::Lights, 1.0f, 2},
                {"blocks/SoilBlock.top", {-96, island}, Coming::Lights, 1.05f, 2},
                {"blocks/SoilBlock.top", {-32, island}, Coming::Lights, 1.1f, 2},
                {"blocks/SoilBlock.top", {32, island}, Coming::Lights, 1.15f, 2},
                {"blocks/SoilBlock.top", {96, island}, Coming::Lights, 1.2f, 2},
                {"film/Tree", {-150, island + 64}, Coming::Grows, 1.3f},
                {"blocks/Grass", {90, island + 64}, Coming::Grows, 1.4f},
                {"film/First", {10, island + 64}, Coming::Falls, 1.7f, 2}},
     .speed = 3},
    {.things = {{"film/Castle", {-310, 0}},
                {"film/Garden", {20, 0}},
                {"film/Maze", {340, 0}},
                {"film/Tree", {690, 0}},
                {"film/Tree", {-440, 0}}},
     .speed = 95,
     .hasLand = true},
    {.things = {{"film/Gate", {-26, 3 * tile}},
                {"blocks/EntrancePortal.light", {-64, 3 * tile - 38}, Coming::Lights, 0},
                {"blocks/EntrancePortal", {-26, 3 * tile}, Coming::Lights, 0, 1, 8}},
     .speed = 0,
     .hasLand = true,
     .hill = 3},
    {.hasLand = true, .turnsWhite = true},
};
constexpr float change = 0.4f;  // seconds from one picture to the next

struct Cloud {
    const char* picture;
    Vector2 place;  // from the middle of the view's left edge
    float speed;
};
constexpr Cloud clouds[] = {
    {"title/cloud2", {40, 60}, 7},   {"title/cloud1", {210, 92}, 9},   {"title/cloud2", {390, 20}, 8},
    {"title/cloud1", {560, 66}, 10}, {"title/cloud1", {700, -14}, 12}, {"title/cloud2", {120, -50}, 11},
};
constexpr float roundTrip = 960;  // the distance after which a cloud returns

int HeightOfHill(int column, int highest) {
    constexpr int flatTop = 3;
    return std::max(0, highest - std::max(0, std::abs(column) - flatTop + 1) / 2);
}
}  // namespace

void FilmPicture::Show(int passage, float pause) {
    before = now;
    now = {passage, pause, 0};
}

void FilmPicture::Update() {
    skyTime += Clock::deltaTime;
    before.time += Clock::deltaTime;
    now.time += Clock::deltaTime;
}

float FilmPicture::Pixel() const { return std::max(1.0f, std::round(GetRectangle()->Height() / rowsInView)); }

void FilmPicture::Draw(DrawList& list, const Paint& paint) {
    const float part = before.passage < 0 ? 1 : std::min(1.0f, now.time / change);
    if (part < 1) DrawScene(list, paint, before);
    Paint growing = paint;
    growing.tint.a *= part;
    DrawScene(list, growing, now);
}

void FilmPicture::DrawScene(DrawList& list, const Paint& paint, const Shown& shown) const {
    if (shown.passage < 0 || shown.passage >= int(std::size(shots))) return;
    const Shot& shot = shots[shown.passage];
    // Once everything is white, only the white is drawn, so that it fades evenly.
    constexpr float whiteBegins = 0.2f, whiteLasts = 1.6f;
    const float white = shot.turnsWhite ? std::clamp((shown.time - whiteBegins) / whiteLasts, 0.0f, 1.0f) : 0;
    if (white < 1) DrawThings(list, paint, shown);
    Paint light = paint;
    light.tint.a *= white;
    const Sprite& plain = *Sprites::White();
    if (white > 0) AddQuad(list, light, GetRectangle()->Box(), plain, {plain.place.x + 1, plain.place.y + 1, 2, 2});
}

void FilmPicture::DrawThings(DrawList& list, const Paint& paint, const Shown& shown) const {
    const Shot& shot = shots[shown.passage];
    const float moved = shot.speed * shown.time;
    DrawSky(list, paint);
    if (shot.hasLand) DrawLand(list, paint, moved, shot.hill);
    const Vector2 middle{View().x / 2 - moved, groundAt};
    for (const Thing& thing : shot.things) {
        const float time = thing.after < 0 ? shown.time : shown.time - shown.pause - thing.after;
        if (time < 0) continue;
        constexpr float fall = 0.35f, growth = 0.5f, light = 0.3f;
        Vector2 corner = middle + thing.place, scale{thing.size, thing.size};
        Paint own = paint;
        std::string picture = thing.picture;
        if (thing.coming == Coming::Falls && time < fall) corner.y += View().y * (1 - time * time / (fall * fall));
        if (const Sprite* whole = Sprites::Find(picture); whole && thing.coming == Coming::Grows) {
            scale *= std::sin(std::min(1.0f, time / growth) * 2) / std::sin(2.0f);  // it overshoots a little
            corner.x += whole->size.x * (thing.size - scale.x) / 2;
        }
        if (thing.coming == Coming::Lights) own.tint.a *= std::min(1.0f, time / light);
        if (const int frame = int(shown.time * 10) % thing.frames) picture += "@" + std::to_string(frame);
        Put(list, own, picture.c_str(), corner, scale);
    }
}

void FilmPicture::DrawSky(DrawList& list, const Paint& paint) const {
    const Vector2 view = View();
    if (const Sprite* sky = Sprites::Find("backdrops/ForestBackground.4"))
        for (float x = 0; x < view.x; x += sky->size.x)
            Put(list, paint, "backdrops/ForestBackground.4", {x, 0}, {1, view.y / sky->size.y});
    DrawBand(list, paint, "backdrops/ForestBackground.3", view.y / 2 - 20, skyTime * 3);
    for (const Cloud& cloud : clouds) {
        const float x = std::fmod(cloud.place.x + roundTrip - std::fmod(cloud.speed * skyTime, roundTrip), roundTrip);
        Put(list, paint, cloud.picture, {x - 64, view.y / 2 + cloud.place.y});
    }
}

void FilmPicture::DrawLand(DrawList& list, const Paint& paint, float moved, int hill) const {
    constexpr float farther = 0.12f, nearer = 0.3f;  // shares of the ground's speed
    DrawBand(list, paint, "backdrops/ForestBackground.2", groundAt + 10, moved * farther);
    DrawBand(list, paint, "backdrops/ForestBackground.1", groundAt - 30, moved * nearer);
    const float middle = View().x / 2 - moved;
    const int first = int(std::floor(-middle / tile)), last = int(std::ceil((View().x - middle) / tile));
    for (int column = first; column <= last; column++) {
        const int height = HeightOfHill(column, hill);
        for (int row = -int(std::ceil(groundAt / tile)); row < height; row++)
            Put(list, paint, row == height - 1 ? "blocks/SoilBlock.top" : "blocks/SoilBlock",
                {middle + (float(column) - 0.5f) * tile, groundAt + float(row) * tile});
    }
}

void FilmPicture::DrawBand(DrawList& list, const Paint& paint, const char* picture, float bottom, float moved) const {
    const Sprite* sprite = Sprites::Find(picture);
    if (!sprite) return;
    for (float x = -std::fmod(moved, sprite->size.x); x < View().x; x += sprite->size.x)
        Put(list, paint, picture, {x, bottom});
}

// Rounds to whole pixels of the screen, or there would be gaps between blocks.
void FilmPicture::Put(DrawList& list, const Paint& paint, const char* picture, Vector2 corner, Vector2 scale) const {
    const Sprite* sprite = Sprites::Find(picture);
    if (!sprite) return;
    const float pixel = Pixel();
    const Rect box = GetRectangle()->Box();
    const Vector2 size = sprite->size * scale;
    const float left = std::round(corner.x * pixel), bottom = std::round(corner.y * pixel);
    AddQuad(list, paint,
            {box.x + left, box.y + bottom, std::round((corner.x + size.x) * pixel) - left,
             std::round((corner.y + size.y) * pixel) - bottom},
            *sprite, sprite->place);
}
