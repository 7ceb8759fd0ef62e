#pragma once
#include "world/model/BlockType.h"

struct ItemRatingBoardUI {
    static void SetRatingBoardValues(int blackVeilLayer);
};

struct WorldHologramUI {
    static void SetWorldHologramUIValues(BlockType hologram);
};
