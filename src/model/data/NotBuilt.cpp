// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "model/data/CardSeasonData.h"

// clang-format off
bool CardSeasonData::IsBattleHourActive() { NotBuilt("CardSeasonData::IsBattleHourActive"); return {}; }
