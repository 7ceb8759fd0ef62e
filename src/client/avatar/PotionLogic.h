// Drinking potions. The server decides; here stand what the player may ask for, and what an avatar shows.
#pragma once
#include "model/bson/BSONValue.h"
#include "model/world/BlockType.h"

class Player;
struct PotionData;
enum class NotificationType : std::int32_t;

namespace PotionLogic {
// Whether the local player may drink it now; `refusal` tells why not.
bool CanUsePotion(const PotionData* potion, NotificationType& refusal);

bool HasAura(BlockType potion);  // which it gives to who has drunk it, until it wears off

// The server has agreed: the local player's avatar, or another one.
void UsePotion(const PotionData& potion, const BSONObject& reply);
void UsePotionOnRemote(const PotionData& potion, Player& avatar);
void ResetPotionEffect(BlockType potion);  // of the local player: it has worn off
}  // namespace PotionLogic
