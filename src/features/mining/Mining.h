#pragma once
#include "model/world/BlockType.h"

struct MiningPickaxeRepairingUI {
    inline static BlockType initiallySelectedBlockType = BlockType::None;
};
