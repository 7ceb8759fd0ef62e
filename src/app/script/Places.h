// Where on the screen something is: "640 360" in pixels from the lower left corner, "tile 40 31", "tile PortalMineExit"
// for the first block of that type, "near 1 0" relative to the avatar's tile, "bubble tile 40 31" for the button over
// it, "enemy Wraith" for a visible one, "creature" for that of an event, "stack" for the first loose item in the world,
// or the path of an interface object such as "MainMenu/Play".
#pragma once
#include <optional>

#include "app/script/Script.h"
#include "base/Vectors.h"

inline constexpr int finger = 0;  // with which scripts touch the screen

namespace Places {
Vector2 Read(const ScriptStep& step, std::size_t& next);  // moves `next` behind the words that it has read
Vector2i Tile(const ScriptStep& step, std::size_t& next);
std::optional<Vector2i> ReadTile(const ScriptStep& step, std::size_t& next);  // nothing if the words name no tile
}  // namespace Places
