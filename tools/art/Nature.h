// What grows and lies about, and looks wrong when it is made of boxes and balls.
#pragma once
#include "Canvas.h"

namespace Nature {
// Clumps of leaves that fill an ellipse.
void Foliage(Canvas& canvas, Area area, Ink ink, Dice& dice);
// A piece of a large crown, 50 pixels across, whose leaves go on in its neighbours 32 pixels away. Each is a degree
// darker than the one to its left and the one above it.
void Canopy(Canvas& canvas, int left, int top, Ink ink, int degree);
// Tufts that stand on the area's lower edge.
void Blades(Canvas& canvas, Area area, Ink ink, Dice& dice);
// A sod across the picture, from `ground` down, with tips above it. It joins itself sideways.
void Turf(Canvas& canvas, int ground, Ink ink, Dice& dice);
// Furrows along what is drawn there.
void Bark(Canvas& canvas, Area area, Ink ink, Dice& dice);
// A stone with flat faces.
void Boulder(Canvas& canvas, Area area, Ink ink, Dice& dice);
// A cut jewel: a table, a crown and a point.
void Jewel(Canvas& canvas, Area area, Ink ink);
}  // namespace Nature
