#include "client/view/Foliage.h"

#include <map>

#include "engine/draw/OptionalSprite.h"
#include "model/world/PositionConversions.h"

namespace {
constexpr int degrees = 8;       // of light, from the lightest down
constexpr float pieceSize = 50;  // in pixels: leaves stick out of their tile on all sides
constexpr float margin = (pieceSize - 32) / 2;

// "foliage/VegetationBlock1" holds the leaves of that block; none for other blocks.
const Sprite* SheetOf(const Sprite* sprite) {
    constexpr std::string_view blocks = "blocks/";
    if (!sprite || !sprite->name.starts_with(blocks)) return nullptr;
    static std::map<const Sprite*, const Sprite*> known;
    const auto [found, isNew] = known.try_emplace(sprite);
    if (isNew) found->second = Sprites::FindOptional("foliage/" + sprite->name.substr(blocks.size()));
    return found->second;
}

const Sprite* Piece(const Sprite* sheet, int degree) {
    static std::map<std::pair<const Sprite*, int>, Sprite> pieces;
    const auto [found, isNew] = pieces.try_emplace({sheet, degree});
    if (isNew) {
        found->second = *Sprites::Cut(*sheet, {0, float(degrees - 1 - degree) * pieceSize, pieceSize, pieceSize});
        found->second.pivot = {margin, margin};
        found->second.isOpaque = false;
    }
    return &found->second;
}
}  // namespace

void Foliage::Resize(int newWidth, int newHeight) {
    width = newWidth;
    height = newHeight;
    count = 0;
    cells.assign(std::size_t(width) * std::size_t(height), {});
}

bool Foliage::IsLeaves(Vector2i tile) const {
    return tile.x >= 0 && tile.y >= 0 && tile.x < width && tile.y < height &&
           cells[std::size_t(tile.y * width + tile.x)].sheet;
}

void Foliage::SetTile(Vector2i tile, const TilePicture& picture) {
    Leaves& leaves = cells[std::size_t(tile.y * width + tile.x)];
    const Sprite* sheet = SheetOf(picture.sprite);
    if (!sheet && !leaves.sheet) return;
    count += bool(sheet) - bool(leaves.sheet);
    leaves = {sheet, picture.layer, picture.order};
    isChanged = true;
}

// All connected leaves form one crown.
void Foliage::Gather(Vector2i first, Crown& crown) {
    crown = {{first}, first, first};
    isSeen[std::size_t(first.y * width + first.x)] = true;
    for (std::size_t i = 0; i < crown.tiles.size(); i++) {
        const Vector2i tile = crown.tiles[i];
        crown.upperLeft = {std::min(crown.upperLeft.x, tile.x), std::max(crown.upperLeft.y, tile.y)};
        crown.lowerRight = {std::max(crown.lowerRight.x, tile.x), std::min(crown.lowerRight.y, tile.y)};
        for (const Vector2i step : {Vector2i{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            const Vector2i next = tile + step;
            if (!IsLeaves(next) || isSeen[std::size_t(next.y * width + next.x)]) continue;
            isSeen[std::size_t(next.y * width + next.x)] = true;
            crown.tiles.push_back(next);
        }
    }
}

void Foliage::Show(TileView& tiles) {
    if (!std::exchange(isChanged, false)) return;
    isSeen.assign(cells.size(), false);
    Crown crown;
    for (Vector2i p; p.y < height; p.y++)
        for (p.x = 0; p.x < width; p.x++) {
            if (!IsLeaves(p) || isSeen[std::size_t(p.y * width + p.x)]) continue;
            Gather(p, crown);
            // Anything larger than a tree is a hedge, which is lit evenly; otherwise most of it would be dark.
            const int steps = crown.lowerRight.x - crown.upperLeft.x + crown.upperLeft.y - crown.lowerRight.y;
            for (const Vector2i tile : crown.tiles) {
                const int away = tile.x - crown.upperLeft.x + crown.upperLeft.y - tile.y;
                const int degree = steps < degrees + 2 ? std::min(away, degrees - 1) : 2;
                tiles.At(TilePart::Block, tile).sprite =
                    Piece(cells[std::size_t(tile.y * width + tile.x)].sheet, degree);
            }
        }
}

void Foliage::DrawOutlines(DrawList& list, Vector2i from, Vector2i to) const {
    if (!count) return;
    constexpr float rim = 1.5f, scale = 1 + 2 * rim / pieceSize;
    for (int y = std::max(0, from.y - 1); y < std::min(height, to.y + 1); y++)
        for (int x = std::max(0, from.x - 1); x < std::min(width, to.x + 1); x++) {
            const Leaves& leaves = cells[std::size_t(y * width + x)];
            if (!leaves.sheet) continue;
            const Sprite& piece = *Piece(leaves.sheet, degrees - 1);
            const Vector2 corner{(float(x) - 0.5f) * tileSize, (float(y) - 0.5f) * tileSize};
            const float grown = (scale - 1) * (pieceSize / 2 - margin) / piece.pixelsPerUnit;
            list.Add(piece, corner - Vector2{grown, grown}, {int(leaves.layer), leaves.order - 1},
                     {.tint = {0.25f, 0.3f, 0.45f}, .scale = {scale, scale}});
        }
}
