// Plants and stones, which would look wrong if they were made of boxes and balls.
#pragma once
#include "Canvas.h"

namespace Nature {
// Clumps of leaves that fill an ellipse.
void Foliage(Canvas& canvas, Area area, Ink ink, Dice& dice);
// A piece of a large crown, 50 pixels across, whose leaves continue in its neighbours 32 pixels away. Each is a degree
// darker than the one to its left and the one above it.
void Canopy(Canvas& canvas, int left, int top, Ink ink, int degree);
// Tufts that stand on the area's lower edge.
void Blades(Canvas& canvas, Area area, Ink ink, Dice& dice);
// Grass across the picture, from `ground` down, with tips above it. Its sides fit together.
void Turf(Canvas& canvas, int ground, Ink ink, Dice& dice);
// Furrows along whatever is drawn there.
void Bark(Canvas& canvas, Area area, Ink ink, Dice& dice);
// A stone with flat faces.
void Boulder(Canvas& canvas, Area area, Ink ink, Dice& dice);
// A cut jewel: a table, a crown and a point.
void Jewel(Canvas& canvas, Area area, Ink ink);
}  // namespace Nature
