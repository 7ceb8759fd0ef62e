#pragma once
#include "base/Vectors.h"

struct AuctionHouseUI {
    inline static Vector2i currentMapPoint;
};
