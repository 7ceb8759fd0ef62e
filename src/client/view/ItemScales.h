// How large items show outside the inventory: small pictures as they are, a whole tile's picture smaller. Without a
// picture the scale is 1.
#pragma once
#include "engine/draw/Sprite.h"

namespace Functions {
float GetFloatingItemScaleMultiplier(const Sprite* sprite);  // lying on the ground
float GetDisplayBlockScaleMultiplier(const Sprite* sprite);  // in a display
float GetGiftBoxPrizeScaleMultiplier(const Sprite* sprite);  // over an opened gift box
}  // namespace Functions
