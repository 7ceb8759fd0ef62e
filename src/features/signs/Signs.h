#pragma once
#include "base/Vectors.h"

namespace Signs {
void UpdateGuestBookAnimation(Vector2i mapPoint);
void UpdateGuestBooksAnimations();
}  // namespace Signs
