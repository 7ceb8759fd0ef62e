#include "model/requests/AvatarRequests.h"

#include "model/requests/Message.h"
#include "model/requests/PlayerBsonHelper.h"

using namespace PlayerBsonHelper;

void OutgoingMessages::SendWearableOrWeaponChange(BlockType blockType) {
    Message("WeOwC").Add(hotSpotBlockTypeKey, blockType).Queue();
}
void OutgoingMessages::SendWearableOrWeaponUndress(BlockType blockType) {
    Message("WeOwU").Add(hotSpotBlockTypeKey, blockType).Queue();
}
void OutgoingMessages::SendWearableChange(AnimationHotSpots hotSpot, BlockType blockType) {
    Message("WeC").Add(hotSpotIndexKey, hotSpot).Add(hotSpotBlockTypeKey, blockType).Queue();
}
void OutgoingMessages::SendWeaponChange(AnimationHotSpots hotSpot, BlockType blockType) {
    Message("WC").Add(hotSpotIndexKey, hotSpot).Add(hotSpotBlockTypeKey, blockType).Queue();
}
void OutgoingMessages::SendFamiliarChange(BlockType blockType) {
    Message("FCh").Add(hotSpotBlockTypeKey, blockType).Queue();
}
void OutgoingMessages::SendPlayPlayerAudioMessage(int audioType, BlockType audioBlockType) {
    Message("PPA").Add(audioTypeKey, audioType).Add(audioBlockTypeKey, audioBlockType).Queue();
}
