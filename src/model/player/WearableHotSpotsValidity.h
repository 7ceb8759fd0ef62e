// Which slots of an avatar a worn item takes up: a helmet also those of hair and ears, a suit those of sleeves and
// trousers.
#pragma once
#include <vector>

#include "model/config/AvatarTypes.h"
#include "model/player/HotSpots.h"

enum class Gender : std::int32_t;

namespace WearableHotSpotsValidity {
// Whether the item can be in the slot. For None: whether the slot can be empty.
bool DoesWearableContainHotSpot(BlockType type, AnimationHotSpots slot, Gender gender);
bool CanBlockTypeBeNoneInHotSpot(BlockType type, AnimationHotSpots slot, Gender gender);
// Whether it is in every slot that it takes up.
bool IsWearableInAllWantedHotSpots(BlockType type, const HotSpots& worn);
std::vector<AnimationHotSpots> GetWearableHotSpots(BlockType type);  // empty for items that can't be worn
}  // namespace WearableHotSpotsValidity
