#include "base/NotBuilt.h"

#include "features/rewards/Rewards.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void DailyBonusUI::SetDailyBonusUIValues(bool, Vector2i) { NotBuilt("DailyBonusUI::SetDailyBonusUIValues"); }
