#pragma once
#include "base/Vectors.h"
#include "model/config/NpcTypes.h"
#include "model/world/BlockType.h"

class World;

// Each sells what the catalogue of the same number lists.
void PutUpVendor(World& world, Vector2i p, VendorNPCVisualLookType vendor);
// A stand that shows the best prize to be won there. The other three pieces of its frame follow the first one.
void PutUpPrize(World& world, Vector2i left, BlockType frame);
