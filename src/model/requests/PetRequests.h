// Requests about pets that live in the current world, by their ids there.
#pragma once
#include "model/player/InventoryItemBase.h"
#include "model/player/InventoryKey.h"

enum class AIPetTrainingType : std::int32_t;

namespace OutgoingMessages {
void SendCreatePetMessage(BlockType pet, const InventoryRecord& record);

// Before sending one of these, the caller plays the avatar's gesture for it.
void SendPetFeedMessage(int petID, InventoryKey food);
void SendPetHealMessage(int petID, InventoryKey medicine);
void SendPetCleanMessage(int petID);
void SendPetPetMessage(int petID);
void SendPetTrainMessage(int petID, AIPetTrainingType training);
void SendPetStartTrainMessage(int petID);
void SendPetEndTrainMessage(int petID);

void SendPetStartAdventureMessage(int petID);
void SendPetClaimAdventurePrizeMessage(int petID);
void SendPetStartFreezeMessage(int petID, int days);
void SendPetEndFreezeMessage(int petID);
void SendPetLevelUpMessage(int petID);
}  // namespace OutgoingMessages
