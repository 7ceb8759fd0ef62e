// The wrench opens the settings of placed items. The table in Wrench.cpp says which screen belongs to which kind.
#pragma once
#include "base/Vectors.h"
#include "client/ui/framework/Screen.h"
#include "model/world/BlockType.h"

namespace Wrench {
// Handles a tap on a tile. Players who may not open the item are told why.
void UseOn(Vector2i mapPoint);
Screen ScreenOf(BlockType type);  // None for kinds that it doesn't open
}  // namespace Wrench
