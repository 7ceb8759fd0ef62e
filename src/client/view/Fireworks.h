// Fireworks: each burns in stages, with the sounds of its kind.
#pragma once
#include "model/world/BlockType.h"

class Player;

namespace Fireworks {
bool CanLaunch();  // false while too many burn in the world
void Launch(BlockType type, Player& avatar);
}  // namespace Fireworks
