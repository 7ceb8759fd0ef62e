// Surfaces: what a wall of bricks or a patch of soil looks like at each pixel. They repeat every 32 pixels without a
// seam, and a seed gives each block its own stones. Stones, clods and dust can also repeat after some tiles only.
#pragma once
#include <cstdint>
#include <string_view>

#include "Canvas.h"

struct Texel {
    int shade = Base;
    bool second = false;  // in the second ink: mortar, grass blades, the other squares of a checker
};
using Pattern = Texel (*)(int x, int y, std::uint32_t seed);

Pattern FindPattern(std::string_view name);  // "brick"; null if there is none
void Paint(Canvas& canvas, Area area, Pattern pattern, Ink first, Ink second, std::uint32_t seed, int repeat = 1);
