// Tracks what players die of in worlds that are a challenge to survive. Deaths elsewhere aren't counted.
#pragma once
#include "model/config/EnemyTypes.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

void TrackKillPlayer(WorldType world, BlockType cause);
void TrackKillPlayer(WorldType world, AIEnemyType cause);
