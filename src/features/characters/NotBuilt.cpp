#include "base/NotBuilt.h"

#include "features/characters/Characters.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void EntryFeeNPCUI::SetEntryFeeUIValues(WorldItem, Vector2i) { NotBuilt("EntryFeeNPCUI::SetEntryFeeUIValues"); }
