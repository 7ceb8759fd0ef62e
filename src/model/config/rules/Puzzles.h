// Pictures made of pieces, and the kinds of familiars.
#pragma once
#include "model/config/rules/BlockSets.h"

// One value for each familiar's block type, in the same order: None 0, Gremlin1A 1, up to 109.
enum class FamiliarType : std::int32_t { None, Gremlin1A, END_OF_THE_ENUM = 110 };

namespace ConfigData {
#include "model/config/rules/Puzzles.def"

inline bool IsBlockPuzzlePiece(BlockType type) {
    return IsBlockGraffitiPuzzlePiece(type) || IsBlockFossilPuzzlePiece(type) || IsBlockMonolithPuzzlePiece(type);
}
// Returns Gremlin1A for all other blocks: check IsBlockFamiliar first.
FamiliarType GetFamiliarTypeFromBlockType(BlockType type);
}  // namespace ConfigData
