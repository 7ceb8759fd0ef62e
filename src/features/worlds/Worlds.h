#pragma once
#include <string>

#include "world/model/BlockType.h"

struct ItemRatingBoardUI {
    static void SetRatingBoardValues(int blackVeilLayer);
};

struct WorldHologramUI {
    static void SetWorldHologramUIValues(BlockType hologram);
};

// To another world, at one of its entrances. A notice says why the player stays.
void WarpToWorld(const std::string& worldName, const std::string& entryPoint, const char* analyticsMethod);
