// Converts between positions in the scene and tiles. Tile (x, y) is drawn centred on (0.32 x, 0.32 y). Everything is
// truncated towards zero, as on the server, so column 0 also includes the width of one tile to its left.
#pragma once
#include "base/Numbers.h"
#include "base/Vectors.h"

inline constexpr float tileSize = 0.32f;

namespace PositionConversions {
constexpr Vector2i ConvertWorldPointToMapPoint(float x, float y) {
    return {Truncated<std::int32_t>((x + tileSize * 0.5f) / tileSize),
            Truncated<std::int32_t>((y + tileSize * 0.5f) / tileSize)};
}
constexpr Vector2i ConvertWorldPointToMapPoint(Vector2 point) { return ConvertWorldPointToMapPoint(point.x, point.y); }

// The upper right corner of the tile.
constexpr Vector2 ConvertMapPointToWorldPoint(Vector2i p) {
    return {tileSize * float(p.x) + tileSize * 0.5f, tileSize * float(p.y) + tileSize * 0.5f};
}

// An avatar's position is at the lower edge of its tile.
constexpr Vector2i ConvertPlayersWorldPointToMapPoint(float x, float y) {
    return ConvertWorldPointToMapPoint(x, y + tileSize * 0.5f);
}
constexpr Vector2i ConvertPlayersWorldPointToMapPointFromFeet(float x, float y) {
    return ConvertWorldPointToMapPoint(x, y + tileSize * 0.01f);
}
// With fractions of a tile, for enemies that aim.
constexpr Vector2 ConvertPlayersWorldPointToAccurateMapPointFromFeetForAI(float x, float y) {
    return {(x + tileSize * 0.5f) / tileSize - 0.5f, (y + tileSize * 0.5f) / tileSize};
}

// Collectables store their position in tiles.
constexpr Vector2i ConvertCollectablePosToMapPoint(float x, float y) {
    return ConvertWorldPointToMapPoint(x * tileSize, y * tileSize);
}
}  // namespace PositionConversions
