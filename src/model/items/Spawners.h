// Placed items that create blocks or enemies. Only the server uses their settings. The lists are parallel, but in
// documents their lengths may differ.
#pragma once
#include "model/items/WorldItemBase.h"

struct IBlockSpawner : WorldItemBase {
    std::vector<std::int32_t> possibleBlockTypes, blockTypesShuffleBagValue;
    std::int32_t offsetX = 0, offsetY = 0;  // from the spawner, in tiles

protected:
    void Fields(BSONFields& fields) override {
        fields("possibleBlockTypes", possibleBlockTypes)("blockTypesShuffleBagValue", blockTypesShuffleBagValue);
        fields("offsetX", offsetX)("offsetY", offsetY);
    }
};

struct IAIEnemySpawner : WorldItemBase {
    std::vector<std::int32_t> possibleAIEnemyTypes, aiEnemyTypesShuffleBagValue, aiEnemyDirections;
    std::int32_t offsetX = 0, offsetY = 0;

protected:
    void Fields(BSONFields& fields) override {
        fields("possibleAIEnemyTypes", possibleAIEnemyTypes);
        fields("aiEnemyTypesShuffleBagValue", aiEnemyTypesShuffleBagValue);
        fields("offsetX", offsetX)("offsetY", offsetY)("aiEnemyDirections", aiEnemyDirections);
    }
};
