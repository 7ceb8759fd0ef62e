// Operations that are declared and called, and not built yet. A real body anywhere wins over the one here.
#include "base/NotBuilt.h"

#include "config/text/TextManager.h"
#include "player/record/PlayerData.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
[[gnu::weak]] void PlayerData::ReadCardCollectionDataFromBson(const BSONObject& document) { NotBuilt("PlayerData::ReadCardCollectionDataFromBson"); }
[[gnu::weak]] std::string TextManager::GetBlockTypeOrSeedName(const InventoryKey& key) { NotBuilt("TextManager::GetBlockTypeOrSeedName"); return {}; }
