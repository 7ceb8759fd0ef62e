// How new players look: each unlike the eleven before, so that friends can tell each other apart at a glance.
#pragma once
#include <vector>

#include "player/record/PlayerEnums.h"
#include "world/model/BlockType.h"

struct NewcomerLook {
    Gender gender;
    int skinColorIndex;
    std::vector<BlockType> clothes;
    BlockType familiar;
};

NewcomerLook LookOfNewcomer(int playersBefore);
