// For pictures that may not exist: the next one of a series, or a look that only some items have. Logs nothing.
#pragma once
#include <string_view>

#include "engine/draw/Sprite.h"

namespace Sprites {
const Sprite* FindOptional(std::string_view name);
}
