// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/cards/CardCollectionUI.h"

// clang-format off
void CardCollectionUI::SetCardCollectionUIValues(CollectionView, int) { NotBuilt("CardCollectionUI::SetCardCollectionUIValues"); }
bool CardCollectionUI::IsMatchmaking() { NotBuilt("CardCollectionUI::IsMatchmaking"); return {}; }
