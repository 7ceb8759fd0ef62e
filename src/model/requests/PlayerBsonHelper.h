// Reads what messages say about an avatar: its movement, or everything when a player enters the world.
#pragma once
#include <string>
#include <vector>

#include "model/bson/BSONValue.h"
#include "model/config/AvatarStates.h"
#include "model/config/AvatarTypes.h"

namespace PlayerBsonHelper {
inline constexpr const char *hotSpotIndexKey = "hIndex", *hotSpotBlockTypeKey = "hBlock", *weaponDurabilityKey = "D",
                            *audioTypeKey = "audioType", *audioBlockTypeKey = "audioBlockType";

struct Movement {
    Vector2 position;
    AnimationNames animation = AnimationNames::None;
    PlayerDirection direction = PlayerDirection::Center;
    bool teleport = false;
};
// Throws without a position. Invalid animations and directions are reset.
Movement ReadMovement(const BSONObject& message);

struct FullPlayer {
    std::vector<std::int32_t> hotSpots;  // block types by slot
    std::int32_t weaponDurability = -1;
    std::int32_t costumeType = 0, buffType = 0, fishingState = 0;
    std::int64_t costumeEndTime = 0, buffEndTime = 0;  // ticks
    std::vector<std::int32_t> activePerks;
    std::int32_t clanID = 0, clanMemberRank = 0, clanFaction = 0;
    std::string clanName, clanTag;
    std::int32_t familiarBlockType = 0;
    std::string familiarName;
    bool isFamiliarMaxLevel = false;
    bool cameFromPortal = false;
};
FullPlayer ReadFullPlayer(const BSONObject& message);
}  // namespace PlayerBsonHelper
