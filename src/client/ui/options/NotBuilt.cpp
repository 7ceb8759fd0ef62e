// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "client/ui/options/OptionsScreens.h"

// clang-format off
void RecipeBookUI::AddUnseenItem(BlockType) { NotBuilt("RecipeBookUI::AddUnseenItem"); }
int RecipeBookUI::GetUnseenItemsCount() { NotBuilt("RecipeBookUI::GetUnseenItemsCount"); return {}; }
