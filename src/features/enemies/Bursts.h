// What is seen and heard when an enemy is struck, and when it dies.
#pragma once
#include "base/Vectors.h"
#include "model/world/BlockType.h"

class AIEnemySceneActorBase;

float DistanceFromAvatar(Vector2 place);  // of the local one, for sounds
void ShowBlow(Vector2 place, BlockType weapon);
void BurstOf(const AIEnemySceneActorBase& enemy);  // by the world; only those worth experience
