// What tells blocks of one series apart: a plate, vents, a brace, a window or a sign, pressed into them or painted on.
#pragma once
#include "Canvas.h"

namespace Ornament {
inline constexpr int count = 24;
void Draw(Canvas& canvas, Area area, Ink ink, int which, int variant);  // over what is drawn already
}  // namespace Ornament
