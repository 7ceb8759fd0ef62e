// Movements of pictures. A recipe that uses one of these is drawn once for each frame; `phase` runs from 0 up to 1 over
// all of them, and the first frame is the still picture.
#pragma once
#include "Canvas.h"

namespace Motion {
// Things that are drawn anew in each frame.
void Flame(Canvas& canvas, Area area, Ink outer, Ink inner, float phase);
void Vortex(Canvas& canvas, Area area, Ink arms, Ink depth, float phase);  // an ellipse

// These change what has been drawn.
void Stretch(Canvas& canvas, float across, float up);  // from the middle of its lower edge
void Lean(Canvas& canvas, int pixels);                 // moves its top to the right by so much
void Spin(Canvas& canvas, Area disc, float degrees);
void Roll(Canvas& canvas, Area area, int down);  // what leaves below comes back above
void Crumble(Canvas& canvas, int percent, std::uint32_t seed);

Picture Glow(int size, Ink ink);  // for drawing it additively
}  // namespace Motion
