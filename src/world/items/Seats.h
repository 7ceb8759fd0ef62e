// Chairs, beds, baths, coffins: one player at a time.
#pragma once
#include "world/items/WorldItemBase.h"

struct IReservedPosition : WorldItemBase {
    bool isClosed = false;  // a coffin's lid, an outhouse's door
    bool isPlayerIn = false;
    std::string playerId;  // of the one who is in it

protected:
    void Fields(BSONFields& fields) override {
        fields("isClosed", isClosed)("isPlayerIn", isPlayerIn)("playerId", playerId);
    }
};
