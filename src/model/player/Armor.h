// How much damage gets through a player's or an enemy's protection. Each element has its own.
#pragma once
#include "model/data/AIEnemyConfigData.h"
#include "model/player/HotSpots.h"

class PlayerData;

// An item that fills several slots counts once, and weapons don't count.
EnemyElements ProtectionOf(const HotSpots& worn);
EnemyElements ProtectionOf(const PlayerData& player);  // including perks
int HarmThrough(const EnemyElements& harm, const EnemyElements& protection);
