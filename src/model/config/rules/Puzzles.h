// Pictures made of pieces, and the kinds of familiars.
#pragma once
#include "model/config/rules/BlockSets.h"

// One for each familiar's block type, in the same order: None 0, Gremlin1A 1, to 109.
enum class FamiliarType : std::int32_t { None, Gremlin1A, END_OF_THE_ENUM = 110 };

namespace ConfigData {
#include "model/config/rules/Puzzles.def"

inline bool IsBlockPuzzlePiece(BlockType type) {
    return IsBlockGraffitiPuzzlePiece(type) || IsBlockFossilPuzzlePiece(type) || IsBlockMonolithPuzzlePiece(type);
}
// Gremlin1A for what is no familiar: ask IsBlockFamiliar first.
FamiliarType GetFamiliarTypeFromBlockType(BlockType type);
}  // namespace ConfigData
