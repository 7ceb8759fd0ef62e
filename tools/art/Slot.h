// What stands in a world as a menu's slot shows it, where it has no neighbours that go on with it.
#pragma once
#include <optional>

#include "engine/draw/Picture.h"

namespace Slot {
// What fills its tile becomes a small cube, or a sheet with a turned corner if it lies behind; what only covers its
// upper edge, a plank, or hangs lower. Nothing for all else, which looks the same there.
std::optional<Picture> Shown(const Picture& tile, bool isBehind);
// A piece of a large picture, together with the pieces around it.
Picture Piece(const Picture& whole, int across, int down, int piece);
}  // namespace Slot
