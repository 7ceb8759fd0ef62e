// Distinguishes the blocks of a series: by a plate, vents, a brace, a window or a sign, pressed in or painted on.
#pragma once
#include "Canvas.h"

namespace Ornament {
inline constexpr int count = 24;
void Draw(Canvas& canvas, Area area, Ink ink, int which, int variant);  // only over what is already drawn
}  // namespace Ornament
