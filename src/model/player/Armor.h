// How much harm gets through what somebody wears, or is made of. Each element is warded off by its own kind.
#pragma once
#include "model/data/AIEnemyConfigData.h"
#include "model/player/HotSpots.h"

class PlayerData;

// A thing that fills several slots counts once, and weapons protect nobody.
EnemyElements ProtectionOf(const HotSpots& worn);
EnemyElements ProtectionOf(const PlayerData& player);  // with his perks
int HarmThrough(const EnemyElements& harm, const EnemyElements& protection);
