#pragma once
#include <vector>

#include "base/Vectors.h"
#include "model/world/BlockType.h"

class World;

// The tiles of the finished picture that the piece at `p` belongs to; empty if pieces are missing.
std::vector<Vector2i> FinishedPicture(const World& world, Vector2i p, BlockType type);
