// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "ui/cards/CardCollectionUI.h"

// clang-format off
bool CardCollectionUI::IsMatchmaking() { NotBuilt("CardCollectionUI::IsMatchmaking"); return {}; }
