// How an avatar comes and goes. It is many pictures over each other: made faint, each would show those beneath it. So
// it stays opaque, and crumbles away from the head down, pixel by pixel.
#pragma once

class DrawList;
struct Affine;

// The clip for all pictures of the avatar whose feet stand there, of which `share` is left; inside the other clip.
int Dissolve(DrawList& list, const Affine& feet, float share, int clip = 0);
