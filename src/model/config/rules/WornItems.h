// What worn items and weapons change about moving, breathing, sounds and hits.
#pragma once
#include <string>

#include "model/config/rules/BlockSets.h"
#include "model/world/WorldEnums.h"

namespace ConfigData {
#include "model/config/rules/WornItems.def"

float GetSwimSpeedMultiplierIncrease(BlockType worn);       // 0 for most
float GetOxygenConsumptionSpeedMultiplier(BlockType worn);  // 1 for most
bool ShouldPlayBlockTakeHitAudio(BlockType weapon, BlockType hitBlock);

BlockDirection GetBlockDirectionByGravityMode(GravityMode mode);

// --- A hit on another player: the push, and the line that some weapons speak (-1 for none)
float GetPlayerHitOtherPlayerVelocityChangeSpeed(BlockType weapon);
float GetPlayerHitOtherPlayerVelocityMax(BlockType weapon);
int GetRandomHitTextIndex(BlockType weapon);
std::string GetRandomHitText(BlockType weapon, int index);
}  // namespace ConfigData
