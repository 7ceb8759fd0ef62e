// The designers' tuning values: how the avatar moves and looks when hit, how blocks react, what gems are worth. Those
// ending in 60FPS are for 60 physics steps a second, their namesakes for 30. Times are in seconds.
#pragma once
#include <cstdint>
#include <vector>

#include "model/config/Tint.h"

namespace ConfigData {
#define VALUE(cell, Type, name, initial) inline Type name = initial;
#include "model/config/CommonValues.def"
#undef VALUE

// What a weapon's class (columns: generic, blade, pickaxe, poor, good and epic pickaxe, gun) adds to its force against
// a block's class (rows: generic, soft, hard, mining, vegetation).
inline std::int32_t hitForceChange[5][7] = {{0, 0, 0, 0, 0, 0, 0},
                                            {0, -50, 50, 50, 50, 50, -50},
                                            {-50, -100, 100, 100, 100, 100, 100},
                                            {-50, -100, 200, 200, 200, 200, 100},
                                            {0, 100, -100, -100, -100, -100, -100}};
}  // namespace ConfigData
