// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "gameplay/rewards/FreePrizeClaimPopupUI.h"
#include "gameplay/rewards/SimpleBluePopupPrizeAnimator.h"

// clang-format off
void FreePrizeClaimPopupUI::SetPopupValue(const FreePrize&, PopupEvent, PopupEvent) { NotBuilt("FreePrizeClaimPopupUI::SetPopupValue"); }
void SimpleBluePopupPrizeAnimator::StartDailyClanGemsAnimator() { NotBuilt("SimpleBluePopupPrizeAnimator::StartDailyClanGemsAnimator"); }
void SimpleBluePopupPrizeAnimator::StartDailyVIPAnimator() { NotBuilt("SimpleBluePopupPrizeAnimator::StartDailyVIPAnimator"); }
