// The auction house: players sell to others who are away, order what they need, and collect it later.
#pragma once
#include "base/Vectors.h"

struct AuctionHouseUI {
    inline static Vector2i currentMapPoint;  // of the terminal
};
