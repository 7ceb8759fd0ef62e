// Who may use placed items, what hits do to them, and what kinds of special places there are.
#pragma once
#include "model/config/Bubbles.h"
#include "model/config/rules/BlockSets.h"

namespace ConfigData {
#include "model/config/rules/PlacedItemRights.def"

// A hit in battle still strikes these.
bool ShouldHitBlockWhenBattleIsOn(BlockType type);
SignBubbleVisualLookType GetBlockSignBubbleVisualLookType(BlockType type);
}  // namespace ConfigData
