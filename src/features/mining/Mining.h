#pragma once
#include "world/model/BlockType.h"

struct MiningPickaxeRepairingUI {
    inline static BlockType initiallySelectedBlockType = BlockType::None;
};
