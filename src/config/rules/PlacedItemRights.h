// Who may use placed items, what hits do to them, and what kinds of special places there are.
#pragma once
#include "config/rules/BlockSets.h"

// The look of the text over a sign-like item.
enum class SignBubbleVisualLookType : std::int32_t {
    Default,
    Speech,
    TombStone,
    Butterfly,
    Diploma,
    Heart,
    Lore,
    RESET_VALUE
};

namespace ConfigData {
#include "config/rules/PlacedItemRights.def"

// A hit in battle still strikes these.
bool ShouldHitBlockWhenBattleIsOn(BlockType type);
SignBubbleVisualLookType GetBlockSignBubbleVisualLookType(BlockType type);
}  // namespace ConfigData
