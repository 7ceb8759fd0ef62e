// A picture that need not be there: the next one of a series, or a look that only some things have.
#pragma once
#include <string_view>

#include "engine/draw/Sprite.h"

namespace Sprites {
const Sprite* FindOptional(std::string_view name);
}
