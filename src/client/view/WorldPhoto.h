// Takes a picture of the whole world, without the photographer. A flash shows that it was taken. A few seconds later it
// is saved among the player's pictures and displayed, and only then is the camera used up: a player who leaves before
// that, or whose game ends, has no photo but still has the camera.
#pragma once
#include <cstdint>

enum class BlockType : std::int32_t;

namespace WorldPhoto {
bool Take(BlockType camera);  // false while the last one isn't finished
}
