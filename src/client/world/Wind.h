// Fans and speed boosts push avatars along.
#pragma once
#include "base/Vectors.h"

class World;

namespace Wind {
// What one fixed step adds to the speed of an avatar with its feet there.
Vector2 At(const World& world, Vector2 feet, bool isGrounded);
}  // namespace Wind
