#include "base/NotBuilt.h"

#include "features/locks/Locks.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void CompressWorldLockUI::SetCompressWorldLockUIValues(InventoryKey, bool) { NotBuilt("CompressWorldLockUI::SetCompressWorldLockUIValues"); }
