// Who may use placed items, what hits do to them, and what kinds of special places there are.
#pragma once
#include "config/Bubbles.h"
#include "config/rules/BlockSets.h"

namespace ConfigData {
#include "config/rules/PlacedItemRights.def"

// A hit in battle still strikes these.
bool ShouldHitBlockWhenBattleIsOn(BlockType type);
SignBubbleVisualLookType GetBlockSignBubbleVisualLookType(BlockType type);
}  // namespace ConfigData
