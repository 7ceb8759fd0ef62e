// Mines: the run through one, and the wheel that turns for what was found there.
#pragma once
#include "model/data/RoulettePrizes.h"

// What a wheel can give, one page for each number of stars. The chest of the jet race has two: ingredients and clothes.
struct MiningRoulettePrizeListUI {
    static void Show(RollRoulettePrize::PrizePoolType pool, RewardLevel level);
};

struct MiningPickaxeRepairingUI {
    inline static BlockType initiallySelectedBlockType = BlockType::None;
};
