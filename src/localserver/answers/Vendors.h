#pragma once
#include "base/Vectors.h"
#include "model/config/NpcTypes.h"

class World;

// Each sells what the catalogue of the same number lists.
void PutUpVendor(World& world, Vector2i p, VendorNPCVisualLookType vendor);
