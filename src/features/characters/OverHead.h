// What is over a character's head leaves no room for the bubble that the player taps.
#pragma once
#include "base/Vectors.h"

namespace Characters {
bool HasNewSign(Vector2i mapPoint);
bool IsTalking(Vector2i mapPoint);
}  // namespace Characters
