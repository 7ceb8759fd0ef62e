#include "model/requests/PlayerBsonHelper.h"

#include "model/bson/BSONFields.h"
#include "model/requests/Message.h"

namespace {
constexpr const char* directionKey = "d";  // which means something else in other messages
}

PlayerBsonHelper::Movement PlayerBsonHelper::ReadMovement(const BSONObject& message) {
    Movement movement;
    movement.position = {float(message[NetStrings::PosX].doubleValue()),
                         float(message[NetStrings::PosY].doubleValue())};
    BSONFields::Reading(message)("a", movement.animation)(directionKey, movement.direction)("tp", movement.teleport);
    if (std::uint32_t(movement.animation) >= std::uint32_t(AnimationNames::END_OF_THE_ENUM)) movement.animation = {};
    if (std::uint32_t(movement.direction) > std::uint32_t(PlayerDirection::UpUpRight)) movement.direction = {};
    return movement;
}

PlayerBsonHelper::FullPlayer PlayerBsonHelper::ReadFullPlayer(const BSONObject& message) {
    FullPlayer player;
    player.hotSpots = message["spots"].int32ListValue();
    BSONFields::Reading(message)(weaponDurabilityKey, player.weaponDurability)                    //
        ("playerCostumeType", player.costumeType)("playerCostumeEndTime", player.costumeEndTime)  //
        ("pBf", player.buffType)("pBfE", player.buffEndTime)("pfS", player.fishingState)          //
        ("pAPewf", player.activePerks)("inPortal", player.cameFromPortal)                         //
        ("pCI", player.clanID)("pCmR", player.clanMemberRank)("F", player.clanFaction)            //
        ("pCn", player.clanName)("pCt", player.clanTag)                                           //
        ("familiar", player.familiarBlockType)("familiarName", player.familiarName)               //
        ("isFamiliarMaxLevel", player.isFamiliarMaxLevel);
    return player;
}
