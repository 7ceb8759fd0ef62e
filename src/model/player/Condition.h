// What works on a player for a while, and what hurts him. Client and server count by the same rules.
#pragma once
#include "model/player/PlayerEnums.h"
#include "model/world/BlockType.h"

class PlayerData;

// --- Potions and costumes count until their time is over, whoever may still have to say so.
BlockType PotionAtWork(const PlayerData& player);
PlayerCostumeType CostumeAtWork(const PlayerData& player);
bool IsUnderASpell(const PlayerData& player);  // either; nothing else that lasts can be taken then
// What is over leaves the record. The potion or the costume's block, None when there was nothing to end.
BlockType EndPotionInTime(PlayerData& player);
BlockType EndCostumeInTime(PlayerData& player);

// --- Harm
inline constexpr int everybodysCritChance = 5;                 // percent of the blows; weapons and perks add to it
bool IsBroken(const PlayerData& player, BlockType tool);       // it touches, and does no harm until it is mended
void BeginBattleAround(PlayerData& player);                    // everybody has all his hit points then
int GetHitForceOn(const PlayerData& player, BlockType block);  // of one touch
