#include "base/NotBuilt.h"

#include "features/contest/Contest.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Contest::SetBestSetTrophyText(const BestSetEntryData& entry) { NotBuilt("Contest::SetBestSetTrophyText"); }
void TheBestSetHallOfFameUI::SetTheBestSetHallOfFameUIValues() { NotBuilt("TheBestSetHallOfFameUI::SetTheBestSetHallOfFameUIValues"); }
