#include "base/NotBuilt.h"

#include "features/rewards/Rewards.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void SimpleBluePopupPrizeAnimator::StartDailyClanGemsAnimator() { NotBuilt("SimpleBluePopupPrizeAnimator::StartDailyClanGemsAnimator"); }
void SimpleBluePopupPrizeAnimator::StartDailyVIPAnimator() { NotBuilt("SimpleBluePopupPrizeAnimator::StartDailyVIPAnimator"); }
void AdOfferPopupUI::Show(RewardOffer) { NotBuilt("AdOfferPopupUI::Show"); }
