#include "base/NotBuilt.h"

#include "features/worlds/Worlds.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void ItemRatingBoardUI::SetRatingBoardValues(int) { NotBuilt("ItemRatingBoardUI::SetRatingBoardValues"); }
void WorldHologramUI::SetWorldHologramUIValues(BlockType) { NotBuilt("WorldHologramUI::SetWorldHologramUIValues"); }
