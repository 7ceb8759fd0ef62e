#include "model/requests/PetRequests.h"

#include "model/requests/Message.h"

namespace {
Message AboutPet(const char* id, int petID) { return Message(id).Add(NetStrings::AIPetID, petID); }
}  // namespace

void OutgoingMessages::SendCreatePetMessage(BlockType pet, const InventoryRecord& record) {
    Message("CeP").Add("BlockType", pet).Add(record).Queue();
}
void OutgoingMessages::SendPetFeedMessage(int petID, InventoryKey food) { AboutPet("aipF", petID).Add(food).Queue(); }
void OutgoingMessages::SendPetHealMessage(int petID, InventoryKey medicine) {
    AboutPet("AiPh", petID).Add(medicine).Queue();
}
void OutgoingMessages::SendPetCleanMessage(int petID) { AboutPet("aIpc", petID).Queue(); }
void OutgoingMessages::SendPetPetMessage(int petID) { AboutPet("aiPP", petID).Queue(); }
void OutgoingMessages::SendPetTrainMessage(int petID, AIPetTrainingType training) {
    AboutPet("aIPtr", petID).Add(NetStrings::AIPetTrainingType, training).Queue();
}
void OutgoingMessages::SendPetStartTrainMessage(int petID) { AboutPet("aIPStr", petID).Queue(); }
void OutgoingMessages::SendPetEndTrainMessage(int petID) { AboutPet("aIPetr", petID).Queue(); }
void OutgoingMessages::SendPetStartAdventureMessage(int petID) { AboutPet("aIPSA", petID).Queue(); }
void OutgoingMessages::SendPetClaimAdventurePrizeMessage(int petID) { AboutPet("aIPcAp", petID).Queue(); }
void OutgoingMessages::SendPetStartFreezeMessage(int petID, int days) {
    AboutPet("aIPSf", petID).Add(NetStrings::TimeInDays, days).Queue();
}
void OutgoingMessages::SendPetEndFreezeMessage(int petID) { AboutPet("aIPetF", petID).Queue(); }
void OutgoingMessages::SendPetLevelUpMessage(int petID) { AboutPet("aIPlU", petID).Queue(); }
