// What players die of in the worlds that are made to be survived. Deaths elsewhere are not counted.
#pragma once
#include "config/EnemyTypes.h"
#include "world/model/BlockType.h"
#include "world/model/WorldEnums.h"

void TrackKillPlayer(WorldType world, BlockType cause);
void TrackKillPlayer(WorldType world, AIEnemyType cause);
