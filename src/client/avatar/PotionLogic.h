// Drinking potions. The server decides; this checks what the player may ask for, and shows the effects on avatars.
#pragma once
#include "model/bson/BSONValue.h"
#include "model/world/BlockType.h"

class Player;
struct PotionData;
enum class NotificationType : std::int32_t;

namespace PotionLogic {
// Whether the local player may drink it now; `refusal` tells why not.
bool CanUsePotion(const PotionData* potion, NotificationType& refusal);

bool HasAura(BlockType potion);  // shown around a player who has drunk it, until it wears off

// Called when the server agrees, for the local player's avatar or another one.
void UsePotion(const PotionData& potion, const BSONObject& reply);
void UsePotionOnRemote(const PotionData& potion, Player& avatar);
void ResetPotionEffect(BlockType potion);  // called when the local player's wears off
}  // namespace PotionLogic
