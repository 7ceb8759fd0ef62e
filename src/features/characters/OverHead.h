// What may leave no room above a character's head for the bubble that players tap.
#pragma once
#include "base/Vectors.h"

namespace Characters {
bool HasNewSign(Vector2i mapPoint);
bool IsTalking(Vector2i mapPoint);
}  // namespace Characters
