// Chairs, beds, baths, coffins: one player at a time.
#pragma once
#include "model/items/WorldItemBase.h"
#include "model/world/BlockSet.h"

// Seats with a lid or a door to hide behind. The others can't be closed.
inline constexpr BlockSet closableSeats{BlockType::Coffin,       BlockType::Sargophagus,    BlockType::MimicCoffin,
                                        BlockType::AlienPodBlue, BlockType::AlienPodPurple, BlockType::Outhouse,
                                        BlockType::CampingTent};

struct IReservedPosition : WorldItemBase {
    bool isClosed = false;  // a coffin's lid, an outhouse's door
    bool isPlayerIn = false;
    std::string playerId;  // of the player who is in it

protected:
    void Fields(BSONFields& fields) override {
        fields("isClosed", isClosed)("isPlayerIn", isPlayerIn)("playerId", playerId);
    }
};
