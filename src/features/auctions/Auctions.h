// The auction house: one sells to players who are away, orders what one lacks, and collects later.
#pragma once
#include "base/Vectors.h"

struct AuctionHouseUI {
    inline static Vector2i currentMapPoint;  // of the terminal
};
