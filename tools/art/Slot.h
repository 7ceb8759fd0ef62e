// What a block of the world looks like in a menu's slot, where it has no neighbours that continue it.
#pragma once
#include <optional>

#include "engine/draw/Picture.h"

namespace Slot {
// A block that fills its tile becomes a small cube, or if `isBehind` a sheet with a turned corner; one that only covers
// the upper edge becomes a plank, or moves down. Returns nothing for all others, which look the same there.
std::optional<Picture> Shown(const Picture& tile, bool isBehind);
// A piece of a large picture, together with the pieces around it.
Picture Piece(const Picture& whole, int across, int down, int piece);
}  // namespace Slot
