// Landscapes for new worlds: layered ground with minerals, hills, trees, pools, caves. Each one is different.
#pragma once
#include "model/world/WorldEnums.h"

class World;

void GenerateBasicWorld(World& world, BasicWorldBiome biome);  // over bedrock, in a world that is empty otherwise
