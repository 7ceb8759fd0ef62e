// Sizes, layers and rotations in the world's scene, in scene units and degrees.
#pragma once
#include <cstdint>

#include "base/Vectors.h"

namespace ConfigData {
inline constexpr float tileSizeX = 0.32f, tileSizeY = 0.32f;
inline constexpr float defaultCameraZoomPercentage = 0.3f;

// Avatars closer to each other than this (squared) are drawn on separate levels, so many layers apart.
inline constexpr std::int32_t playerSortingOrderLevelAdd = 200;
inline constexpr float playerDistanceRenderOrder = 0.25f;

inline constexpr Vector3 rightEulerAngles{0, 0, 0}, downEulerAngles{0, 0, 270}, leftEulerAngles{0, 0, 180},
    upEulerAngles{0, 0, 90};
inline constexpr Vector2i startAndFinishNotificationOffset{0, 1};

// How far dropped items scatter from the centre of a tile, in hundredths of a tile.
inline constexpr std::int32_t rollCollectableXMin = -14, rollCollectableXMax = 15, rollCollectableYMin = -14,
                              rollCollectableYMax = 15;
}  // namespace ConfigData
