#pragma once
#include <vector>

#include "base/Vectors.h"
#include "model/world/BlockType.h"

class World;

// Where the pieces of the finished picture stand that a piece there belongs to; empty while others are missing.
std::vector<Vector2i> FinishedPicture(const World& world, Vector2i p, BlockType type);
