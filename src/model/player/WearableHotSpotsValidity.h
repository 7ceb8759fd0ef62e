// Which slots of an avatar a worn item takes up: a helmet also the hair and the ears, a suit the sleeves and trousers.
#pragma once
#include <vector>

#include "model/config/AvatarTypes.h"
#include "model/player/HotSpots.h"

enum class Gender : std::int32_t;

namespace WearableHotSpotsValidity {
// Whether the kind may stand in the slot; None where the slot may stay empty.
bool DoesWearableContainHotSpot(BlockType type, AnimationHotSpots slot, Gender gender);
bool CanBlockTypeBeNoneInHotSpot(BlockType type, AnimationHotSpots slot, Gender gender);
// It stands in every slot that it takes up.
bool IsWearableInAllWantedHotSpots(BlockType type, const HotSpots& worn);
std::vector<AnimationHotSpots> GetWearableHotSpots(BlockType type);  // none for what cannot be worn
}  // namespace WearableHotSpotsValidity
