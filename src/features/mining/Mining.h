// Mines: the run through one, and the wheel of prizes in their hall.
#pragma once
#include "model/data/RoulettePrizes.h"

// The prizes of a wheel, one page for each number of stars. The jet race's chest has two pages: ingredients and
// clothes.
struct MiningRoulettePrizeListUI {
    static void Show(RollRoulettePrize::PrizePoolType pool, RewardLevel level);
};

struct MiningPickaxeRepairingUI {
    inline static BlockType initiallySelectedBlockType = BlockType::None;
};
