// Turns what has been drawn, or makes it a piece of something longer: a pillar's shaft, a pipe's bend, a bridge's end.
#pragma once
#include "Canvas.h"

namespace Turning {
void Flip(Canvas& canvas);              // left to right
void Upend(Canvas& canvas);             // top to bottom
void Lean(Canvas& canvas, int pixels);  // moves its upper edge to the right by so much
// Repeats the rows (or columns) of a band between two others.
void RepeatRows(Canvas& canvas, int from, int height, int top, int bottom);
void RepeatColumns(Canvas& canvas, int from, int width, int left, int right);
// A band that ran from left to right now runs from the left side to the lower one.
void Bend(Canvas& canvas);
}  // namespace Turning
