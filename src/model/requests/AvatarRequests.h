// Requests that tell the others what the local avatar puts on, and which sounds it makes.
#pragma once
#include "model/config/AvatarTypes.h"
#include "model/world/BlockType.h"

namespace OutgoingMessages {
void SendWearableOrWeaponChange(BlockType blockType);
void SendWearableOrWeaponUndress(BlockType blockType);
void SendWearableChange(AnimationHotSpots hotSpot, BlockType blockType);
void SendWeaponChange(AnimationHotSpots hotSpot, BlockType blockType);
void SendFamiliarChange(BlockType blockType);
void SendPlayPlayerAudioMessage(int audioType, BlockType audioBlockType);
}  // namespace OutgoingMessages
