// What players die of in the worlds that are made to be survived. Deaths elsewhere are not counted.
#pragma once
#include "model/config/EnemyTypes.h"
#include "model/world/BlockType.h"
#include "model/world/WorldEnums.h"

void TrackKillPlayer(WorldType world, BlockType cause);
void TrackKillPlayer(WorldType world, AIEnemyType cause);
