// Temporary effects on a player, and damage. Client and server use the same rules.
#pragma once
#include "model/player/PlayerEnums.h"
#include "model/world/BlockType.h"

class PlayerData;

// --- Potions and costumes stop working when their time is over, even if they are still in the player's record.
BlockType PotionAtWork(const PlayerData& player);
PlayerCostumeType CostumeAtWork(const PlayerData& player);
bool IsUnderASpell(const PlayerData& player);  // either of them; no other lasting effect can be added then
// Removes an effect whose time is over. Returns the potion or the costume's block, or None if nothing was removed.
BlockType EndPotionInTime(PlayerData& player);
BlockType EndCostumeInTime(PlayerData& player);

// --- Harm
inline constexpr int everybodysCritChance = 5;                 // percent of all hits; weapons and perks add to it
bool IsBroken(const PlayerData& player, BlockType tool);       // does no damage until it is repaired
void BeginBattleAround(PlayerData& player);                    // restores the player's health
int GetHitForceOn(const PlayerData& player, BlockType block);  // damage of one touch
