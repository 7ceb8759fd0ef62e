// Fossils, graffiti and monoliths are pictures of several blocks.
#pragma once
#include <vector>

#include "base/Vectors.h"
#include "model/world/BlockType.h"

class World;

// The tiles of the finished picture to which that piece belongs there; none while others are missing.
std::vector<Vector2i> FinishedPicture(const World& world, Vector2i p, BlockType piece);
