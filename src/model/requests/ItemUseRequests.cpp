#include "model/requests/ItemUseRequests.h"

#include "model/requests/Message.h"

void OutgoingMessages::SendUsePotionMessage(BlockType potion, int health) {
    Message("uP")
        .Add("BlockType", potion)
        .AddIf(potion == BlockType::PotionHealing, NetStrings::HealthBarValue, health)
        .Queue();
}
void OutgoingMessages::SendChangePlayerCostumeMessage(BlockType blockType) {
    Message("CPC").Add("BlockType", blockType).Queue();
}
void OutgoingMessages::SendDoFireworksMessage(BlockType blockType) {
    Message("Fwk").Add("BlockType", blockType).Queue();
}
void OutgoingMessages::SendTakePhoto(BlockType blockType) { Message("Pho").Add("BlockType", blockType).Queue(); }
