// Fades an avatar in or out. It consists of overlapping pictures, and if they were transparent, each would show those
// beneath it. So it stays opaque, and disappears from the head down, pixel by pixel.
#pragma once

class DrawList;
struct Affine;

// Returns the clip for all pictures of the avatar whose feet are there, of which `share` is left. It lies within
// `clip`.
int Dissolve(DrawList& list, const Affine& feet, float share, int clip = 0);
