// What the recyclers pay.
#pragma once
#include <cstdint>

#include "model/world/BlockType.h"

namespace ConfigData {
std::int32_t GetRecycleValueForRecycler(BlockType type, std::int16_t amount);

// Called after loading, for every kind without a value in the blocks table.
void InitBlocksRecycleValues();
}  // namespace ConfigData
