// What the recyclers pay.
#pragma once
#include <cstdint>

#include "model/world/BlockType.h"

namespace ConfigData {
std::int32_t GetRecycleValueForRecycler(BlockType type, std::int16_t amount);

// At the end of the load, for every kind whose value the blocks table leaves open.
void InitBlocksRecycleValues();
}  // namespace ConfigData
