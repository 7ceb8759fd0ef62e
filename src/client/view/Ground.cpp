#include "client/view/Ground.h"

#include "base/Text.h"
#include "client/view/GroundPictures.h"
#include "client/view/TileAreas.h"
#include "engine/draw/Camera.h"
#include "engine/draw/OptionalSprite.h"
#include "engine/draw/Pages.h"
#include "engine/scene/Node.h"
#include "model/world/PositionConversions.h"

namespace {
constexpr float shadePerTile = 0.085f, darkest = 0.36f;  // the second tile from free air is the first to darken
constexpr float deepest = 1 + darkest / shadePerTile;
constexpr int reach = 7;        // how many tiles away a change of air can be seen
constexpr int shadePixels = 8;  // a tile

constexpr float darkestPatch = 30;  // of 255

// Varies the darkness of the ground: from 0 to 1, in soft, flat patches of several tiles.
float PatchAt(int x, int y) {
    const auto at = [](int column, int row) {
        std::uint32_t hash = std::uint32_t(column) * 0x85ebca6bu ^ std::uint32_t(row) * 0xc2b2ae35u;
        hash = (hash ^ hash >> 15) * 0x2c1b3c6du;
        return float((hash ^ hash >> 13) & 0xff) / 255;
    };
    constexpr int across = 4, down = 2;
    const int column = x / across, row = y / down;
    const float partX = float(x % across) / across, partY = float(y % down) / down;
    return Lerp(Lerp(at(column, row), at(column + 1, row), partX),
                Lerp(at(column, row + 1), at(column + 1, row + 1), partX), partY);
}

constexpr Vector2 wholeTile{tileSize, tileSize};

// The texture on which a world's darkness is painted: made once for each size and part, as textures are never freed.
// Null for a race track, which is too long for one, and has hardly any ground.
const Sprite* ShadesOf(TilePart part, int width, int height) {
    constexpr int largest = 2000 / shadePixels;  // tiles
    if (width > largest || height > largest) return nullptr;
    static std::map<std::tuple<TilePart, int, int>, Sprite> made;
    Sprite& canvas = made[{part, width, height}];
    if (canvas.place.width == 0) {
        constexpr int rim = 1;  // unpainted, between it and its neighbours on the page
        canvas.place = {rim, rim, float(width * shadePixels), float(height * shadePixels)};
        canvas.page = Sprites::AddPage(width * shadePixels + 2 * rim, height * shadePixels + 2 * rim);
    }
    return &canvas;
}

// How dark a tile and its neighbours are, and in which colours: its own, and those of softer ground that covers its
// rims.
struct Dusk {
    float around[3][3];
    Color own;
    std::array<std::optional<Color>, 4> rims{};  // left, below, right, above

    // Each pixel is between the middles of four tiles, and its darkness is interpolated from theirs.
    void PaintOn(Picture& picture, int left) const {
        for (int i = 0; i < shadePixels * shadePixels; i++) {
            const int column = i % shadePixels, row = i / shadePixels;  // from the tile's lower left corner
            const int depths[] = {column, row, shadePixels - 1 - column, shadePixels - 1 - row};
            Color dusk = own;
            for (std::size_t side = 0; side < rims.size(); side++)
                if (rims[side]) dusk = Lerp(dusk, *rims[side], 1.5f - float(depths[side]) / 2);
            const float placeX = (float(column) + 0.5f) / shadePixels + 0.5f;
            const float placeY = (float(row) + 0.5f) / shadePixels + 0.5f;
            const int fromX = int(placeX), fromY = int(placeY);
            const float partX = placeX - float(fromX), partY = placeY - float(fromY);
            const float alpha = Lerp(Lerp(around[fromY][fromX], around[fromY][fromX + 1], partX),
                                     Lerp(around[fromY + 1][fromX], around[fromY + 1][fromX + 1], partX), partY);
            std::uint8_t* pixel = picture.Pixel(left + column, shadePixels - 1 - row);
            pixel[0] = std::uint8_t(dusk.r * alpha);
            pixel[1] = std::uint8_t(dusk.g * alpha);
            pixel[2] = std::uint8_t(dusk.b * alpha);
            pixel[3] = std::uint8_t(alpha);
        }
    }
};
}  // namespace

void Ground::Area::Add(Vector2i tile, int around) {
    left = std::min(left, tile.x - around);
    bottom = std::min(bottom, tile.y - around);
    right = std::max(right, tile.x + around);
    top = std::max(top, tile.y + around);
}

void Ground::Awake() {
    const auto enter = [&](const char* name, const char* like, Face face) {
        const std::string own = std::string("blocks/") + name, shown = std::string("blocks/") + like;
        for (const char* look : {"", ".top", "@1", "@2", "@3", "@4", "@5", "@6", "@7"}) {
            face.block = Sprites::FindOptional(shown + look);
            if (const Sprite* sprite = Sprites::FindOptional(own + look); sprite && face.block) faces[sprite] = face;
        }
    };
    int kind = 0;
    for (const char* name : GroundPictures::fromHardToSoft) enter(name, name, {.kind = ++kind});
    for (const auto& [name, like] : GroundPictures::withJewels)
        if (const Sprite* plain = Sprites::FindOptional(std::string("blocks/") + like))
            enter(name, like, {.kind = faces[plain].kind, .jewels = Sprites::Find(std::string("ground/") + name)});
    for (const std::string& name : Split(GroundPictures::growths, ' '))
        growths.insert(Sprites::FindOptional("blocks/" + name));
    for (const char* name : GroundPictures::bright) enter(name, name, {.kind = 1, .isBright = true});
}

void Ground::Resize(int newWidth, int newHeight) {
    width = newWidth;
    height = newHeight;
    foliage.Resize(width, height);
    for (Body& body : bodies) {
        body.cells.assign(std::size_t(width) * std::size_t(height), {});
        body.changed = {};
        body.firstWaiting = width * height;
        body.shades = nullptr;
    }
}

void Ground::SetTile(TilePart part, Vector2i tile, const TilePicture& picture) {
    if (part != TilePart::Block && part != TilePart::Background) return;
    if (tile.x < 0 || tile.y < 0 || tile.x >= width || tile.y >= height) return;
    if (part == TilePart::Block) foliage.SetTile(tile, picture);
    Body& body = bodies[part == TilePart::Block];
    Cell& cell = body.cells[std::size_t(tile.y * width + tile.x)];
    const auto found = faces.find(picture.sprite);
    const bool isGround = found != faces.end() && picture.layer == body.layer;
    const bool isSolid =
        isGround || (picture.sprite && picture.sprite->isOpaque && picture.sprite->SizeInUnits() == wholeTile);
    const bool isFree = !picture.sprite || isGround || growths.contains(picture.sprite);
    if (!isGround && !cell.face.kind && isSolid == cell.isSolid && isFree == cell.isFree) return;
    cell = {.face = isGround ? found->second : Face(), .isSolid = isSolid, .isFree = isFree, .shade = cell.shade};
    body.changed.Add(tile, 1);
    bodies[part != TilePart::Block].changed.Add(tile, 1);  // where a wall ends also depends on the block
}

void Ground::LateUpdate() {
    foliage.Show(*node->GetComponent<TileView>());
    for (Body& body : bodies) {
        if (const Area changed = std::exchange(body.changed, {}); changed.right >= 0) {
            const int left = std::max(0, changed.left), right = std::min(width - 1, changed.right);
            const int bottom = std::max(0, changed.bottom), top = std::min(height - 1, changed.top);
            for (int y = bottom; y <= top; y++)
                for (int x = left; x <= right; x++) body.cells[std::size_t(y * width + x)].isWaiting = true;
            body.firstWaiting = std::min(body.firstWaiting, bottom * width + left);
            FindDepths(body, changed);
        }
        if (body.firstWaiting < width * height) ShowWaiting(body);
    }
}

const Ground::Cell* Ground::Find(const Body& body, int x, int y) const {
    return x < 0 || y < 0 || x >= width || y >= height ? nullptr : &body.cells[std::size_t(y * width + x)];
}

// Beyond the world's edges the ground continues.
bool Ground::IsAir(const Body& body, int x, int y) const {
    const Cell* cell = Find(body, x, y);
    if (!cell || cell->isSolid) return false;
    return body.part == TilePart::Block || !Find(bodies[1], x, y)->isSolid;
}

// --- Seams and edges

// Whether ground has slid down into that corner of a free tile.
bool Ground::IsHeaped(const Body& body, Vector2i free, Vector2i corner) const {
    const Cell* cell = Find(body, free.x, free.y);
    if (body.part != TilePart::Block || !cell || cell->face.kind || !cell->isFree ||
        !Find(bodies[0], free.x, free.y)->isFree)
        return false;
    const auto isGround = [&](int x, int y) {
        const Cell* other = Find(body, x, y);
        return other && other->face.kind && !other->face.isBright;
    };
    return isGround(free.x + corner.x, free.y) && isGround(free.x, free.y + corner.y);
}

const Sprite* Ground::SpriteFor(const Body& body, int x, int y) const {
    const Cell& cell = *Find(body, x, y);
    GroundPictures::Surroundings around;
    constexpr Vector2i ways[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}, {1, 1}, {1, -1}, {-1, -1}, {-1, 1}};
    for (std::size_t i = 0; i < 8; i++) {
        const Vector2i p{x + ways[i].x, y + ways[i].y};
        const bool isHeaped = i >= 4 && IsHeaped(body, p, {-ways[i].x, -ways[i].y});
        if (IsAir(body, p.x, p.y) && !isHeaped) around.air |= std::uint8_t(1 << i);
        const Cell* other = Find(body, p.x, p.y);
        const bool isSofter = other && other->face.kind > cell.face.kind;
        // At a corner, only ground that doesn't already come from a side.
        if (isSofter && (i < 4 || (!around.softer[i - 4] && !around.softer[(i - 3) % 4])))
            around.softer[i] = std::uint8_t(other->face.kind);
    }
    for (int side = 0; side < 4; side++)
        for (const bool isSecondEnd : {false, true}) {
            const Vector2i way = ways[side], p{x + way.x, y + way.y};
            const int along = isSecondEnd ? 1 : -1;  // to the right, or down
            if (IsHeaped(body, p, side % 2 ? Vector2i{-way.x, -along} : Vector2i{along, -way.y}))
                around.heaps |= GroundPictures::HeapBit(side, isSecondEnd);
        }
    around.place = GroundPictures::PlaceOf(x, y);
    if (around.softer != decltype(around.softer){}) around.shape = std::uint8_t((x * 7 + y * 5 + x * y) / 2 % 4);
    return cell.face.isBright ? GroundPictures::Fringe(around)
                              : GroundPictures::Find(*cell.face.block, cell.face.kind, around);
}

const Sprite* Ground::HeapsIn(const Body& body, int x, int y) const {
    const auto edge = [&](int up) -> GroundPictures::Corners::Edge {
        const bool left = IsHeaped(body, {x, y}, {-1, up}), right = IsHeaped(body, {x, y}, {1, up});
        if (!left && !right) return {};
        const Face& face = Find(body, x, y + up)->face;
        return {face.block, face.kind, GroundPictures::PlaceOf(x, y + up), left, right};
    };
    return GroundPictures::Find({.floor = edge(-1), .roof = edge(1)});
}

// The pictures of a whole world would take too long for one frame: those outside the view are made a few at a time.
void Ground::ShowWaiting(Body& body) {
    constexpr int inAFrame = 50;
    const Camera* camera = Camera::Main();
    const auto [from, to] = camera ? TilesIn(camera->Visible()) : std::pair(Vector2i(), Vector2i(width, height));
    const auto show = [&](int x, int y) {
        const bool isWaiting = std::exchange(body.cells[std::size_t(y * width + x)].isWaiting, false);
        if (isWaiting) ShowTile(body, x, y);
        return isWaiting;
    };
    for (int y = from.y; y < to.y; y++)
        for (int x = from.x; x < to.x; x++) show(x, y);
    int& next = body.firstWaiting;
    for (int shown = 0; next < width * height && shown < inAFrame; next++) shown += show(next % width, next / width);
}

void Ground::ShowTile(Body& body, int x, int y) {
    TileView& tiles = *node->GetComponent<TileView>();
    Cell& cell = body.cells[std::size_t(y * width + x)];
    if (!cell.face.kind) {
        cell.over = HeapsIn(body, x, y);
        return;
    }
    const Sprite* shown = SpriteFor(body, x, y);
    cell.over = cell.face.isBright ? shown : cell.face.jewels;
    cell.fringe = 0;
    for (const Vector2i way : {Vector2i{0, 1}, {1, 0}, {0, -1}, {-1, 0}})
        if (const Cell* other = Find(body, x + way.x, y + way.y);
            cell.face.isBright && other && !other->face.isBright && other->face.kind)
            cell.fringe = std::uint8_t(other->face.kind);
    if (!cell.face.isBright) tiles.At(body.part, {x, y}).sprite = shown;
}

// --- Depth

void Ground::FindDepths(Body& body, const Area& changed) {
    const int left = std::max(0, changed.left - 2 * reach), right = std::min(width - 1, changed.right + 2 * reach);
    const int bottom = std::max(0, changed.bottom - 2 * reach), top = std::min(height - 1, changed.top + 2 * reach);
    depths.resize(std::size_t(width) * std::size_t(height));
    const auto depth = [&](int x, int y) -> float& { return depths[std::size_t(y * width + x)]; };
    for (int y = bottom; y <= top; y++)
        for (int x = left; x <= right; x++) depth(x, y) = IsAir(body, x, y) ? 0 : deepest;
    // Two passes, forwards and backwards: each tile uses the distances of those visited before it.
    const auto learn = [&](int x, int y, int way) {
        constexpr std::pair<Vector2i, float> before[] = {
            {{-1, 0}, 1}, {{0, -1}, 1}, {{-1, -1}, 1.41f}, {{1, -1}, 1.41f}};
        for (const auto& [step, length] : before) {
            const int fromX = x + step.x * way, fromY = y + step.y * way;
            if (fromX >= left && fromX <= right && fromY >= bottom && fromY <= top)
                depth(x, y) = std::min(depth(x, y), depth(fromX, fromY) + length);
        }
    };
    for (int y = bottom; y <= top; y++)
        for (int x = left; x <= right; x++) learn(x, y, 1);
    for (int y = top; y >= bottom; y--)
        for (int x = right; x >= left; x--) learn(x, y, -1);

    // Near the edge of this area the distances may be wrong, so tiles there keep their shade.
    Area toPaint = changed;
    for (int y = std::max(0, changed.bottom - reach); y <= std::min(height - 1, changed.top + reach); y++)
        for (int x = std::max(0, changed.left - reach); x <= std::min(width - 1, changed.right + reach); x++) {
            const float shade = std::max(0.0f, depth(x, y) - 1) * shadePerTile;
            const auto now = std::uint8_t(std::min(shade, darkest) * 255);
            Cell& cell = body.cells[std::size_t(y * width + x)];
            if (std::exchange(cell.shade, now) != now) toPaint.Add({x, y}, 1);
        }
    if (!body.shades) body.shades = ShadesOf(body.part, width, height);
    if (body.shades) PaintShades(body, toPaint);
}

float Ground::DarknessAt(const Body& body, int x, int y) const {
    x = std::clamp(x, 0, width - 1), y = std::clamp(y, 0, height - 1);
    const float depth = Find(body, x, y)->shade;
    return depth + std::min(depth, darkestPatch) * PatchAt(x, y);
}

void Ground::PaintShades(Body& body, const Area& area) {
    const int left = std::max(0, area.left), right = std::min(width - 1, area.right);
    const int bottom = std::max(0, area.bottom), top = std::min(height - 1, area.top);
    if (left > right || bottom > top) return;
    Picture tiles((right - left + 1) * shadePixels, shadePixels);  // of one row
    for (int y = bottom; y <= top; y++) {
        std::ranges::fill(tiles.rgba, std::uint8_t(0));
        for (int x = left; x <= right; x++) {
            Cell& cell = body.cells[std::size_t(y * width + x)];
            cell.isDark = false;
            if (!cell.face.kind || cell.face.isBright) continue;
            Dusk dusk{.own = GroundPictures::DuskOf(cell.face.kind)};
            for (int i = 0; i < 9; i++) {
                dusk.around[i / 3][i % 3] = DarknessAt(body, x + i % 3 - 1, y + i / 3 - 1);
                cell.isDark |= dusk.around[i / 3][i % 3] > 0;
            }
            if (!cell.isDark) continue;
            constexpr Vector2i sides[] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}};
            for (std::size_t side = 0; side < std::size(sides); side++)
                if (const Cell* other = Find(body, x + sides[side].x, y + sides[side].y);
                    other && !other->face.isBright && other->face.kind > cell.face.kind)
                    dusk.rims[side] = GroundPictures::DuskOf(other->face.kind);
            dusk.PaintOn(tiles, (x - left) * shadePixels);
        }
        Sprites::Paint(body.shades->page, int(body.shades->place.x) + left * shadePixels,
                       int(body.shades->place.y) + (height - 1 - y) * shadePixels, tiles);
    }
}

std::pair<Vector2i, Vector2i> Ground::TilesIn(const Rect& seen) const {
    const int left = std::clamp(int(seen.x / tileSize), 0, width),
              bottom = std::clamp(int(seen.y / tileSize), 0, height);
    return {{left, bottom},
            {std::clamp(int(seen.Right() / tileSize) + 2, left, width),
             std::clamp(int(seen.Top() / tileSize) + 2, bottom, height)}};
}

void Ground::Draw(DrawList& list, const Camera& camera) {
    const auto [from, to] = TilesIn(camera.Visible());
    if (from.x == to.x || from.y == to.y) return;
    foliage.DrawOutlines(list, from, to);
    TileView& tiles = *node->GetComponent<TileView>();
    for (const Body& body : bodies) {
        if (!body.shades) continue;
        DrawShades(list, body, from, to);
        for (int y = from.y; y < to.y; y++)
            for (int x = from.x; x < to.x; x++) {
                const Cell& cell = body.cells[std::size_t(y * width + x)];
                if (!cell.over) continue;
                const Color tint =
                    cell.fringe ? GroundPictures::TintOf(cell.fringe, DarknessAt(body, x, y) / 255) : Color();
                const bool isInWater = !cell.face.kind && tiles.Has(TilePart::Water, {x, y});
                const auto layer = isInWater ? BlockSortingLayerType::Water : body.layer;
                list.Add(*cell.over, {(float(x) - 0.5f) * tileSize, (float(y) - 0.5f) * tileSize}, {int(layer), 2},
                         {.tint = tint});
            }
    }
}

// Over the ground, but under anything that sticks out of other blocks.
void Ground::DrawShades(DrawList& list, const Body& body, Vector2i from, Vector2i to) const {
    const TileView& tiles = *node->GetComponent<TileView>();
    const auto isSeen = [&](int x, int y) {
        return body.cells[std::size_t(y * width + x)].isDark &&
               (body.part == TilePart::Block || !tiles.HidesWhatLiesBehind({x, y}));
    };
    const Rect& all = body.shades->place;
    ForEachRectangle(from, to, isSeen, [&](Vector2i first, Vector2i end) {
        const Vector2 size{float(end.x - first.x), float(end.y - first.y)};
        list.Add({.corner = {(float(first.x) - 0.5f) * tileSize, (float(first.y) - 0.5f) * tileSize},
                  .right = {size.x * tileSize, 0},
                  .up = {0, size.y * tileSize},
                  .part = {all.x + float(first.x * shadePixels), all.y + float((height - end.y) * shadePixels),
                           size.x * shadePixels, size.y * shadePixels},
                  .page = body.shades->page},
                 {int(body.layer), 1});
    });
}
