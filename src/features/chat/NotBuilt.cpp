// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "features/chat/Chat.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void ChatControl::InventoryItemAddedOrRemoved(InventoryKey) { NotBuilt("ChatControl::InventoryItemAddedOrRemoved"); }
