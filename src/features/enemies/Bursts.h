// What is seen and heard when an enemy is struck, and when it dies.
#pragma once
#include "base/Vectors.h"
#include "model/world/BlockType.h"

class AIEnemySceneActorBase;

void ShowBlow(Vector2 place, BlockType weapon);
void BurstOf(const AIEnemySceneActorBase& enemy);  // depends on the world, and on the enemy's type
