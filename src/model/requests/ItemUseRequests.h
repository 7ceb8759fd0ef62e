// Requests that use something from the inventory: potions, costumes, fireworks, cameras.
#pragma once
#include "model/world/BlockType.h"

namespace OutgoingMessages {
void SendUsePotionMessage(BlockType potion, int health);  // the player's health now
void SendChangePlayerCostumeMessage(BlockType blockType);
void SendDoFireworksMessage(BlockType blockType);
void SendTakePhoto(BlockType blockType);
}  // namespace OutgoingMessages
