// A thing that is already drawn, in another direction or as another piece of a longer one: a pillar's shaft, a pipe's
// bend, the end of a bridge.
#pragma once
#include "Canvas.h"

namespace Turning {
void Flip(Canvas& canvas);              // left to right
void Upend(Canvas& canvas);             // top to bottom
void Lean(Canvas& canvas, int pixels);  // its upper edge goes so far to the right
// The rows (or columns) of a band again and again, between two others.
void RepeatRows(Canvas& canvas, int from, int height, int top, int bottom);
void RepeatColumns(Canvas& canvas, int from, int width, int left, int right);
// What runs from left to right runs from the left side to the lower one.
void Bend(Canvas& canvas);
}  // namespace Turning
