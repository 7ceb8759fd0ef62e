// Where on the screen something is: "640 360" in pixels from the lower left corner, "tile 40 31", "tile PortalMineExit"
// for the first block of that kind, "near 1 0" counted from the avatar's tile, "bubble tile 40 31" for the button over
// it, "enemy Wraith" for one that can be seen, "creature" for that of an event, "stack" for the first thing that lies
// in the world, or the path of an interface object such as "MainMenu/Play".
#pragma once
#include <optional>

#include "app/script/Script.h"
#include "base/Vectors.h"

inline constexpr int finger = 0;  // that scripts touch the screen with

namespace Places {
Vector2 Read(const ScriptStep& step, std::size_t& next);  // `next` moves behind the words that it took
Vector2i Tile(const ScriptStep& step, std::size_t& next);
std::optional<Vector2i> ReadTile(const ScriptStep& step, std::size_t& next);  // nothing when it names no tile
}  // namespace Places
