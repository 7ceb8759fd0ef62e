#include "base/NotBuilt.h"

#include "features/rewards/Rewards.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void FreePrizeClaimPopupUI::SetPopupValue(const FreePrize&, PopupEvent, PopupEvent) { NotBuilt("FreePrizeClaimPopupUI::SetPopupValue"); }
void SimpleBluePopupPrizeAnimator::StartDailyClanGemsAnimator() { NotBuilt("SimpleBluePopupPrizeAnimator::StartDailyClanGemsAnimator"); }
void SimpleBluePopupPrizeAnimator::StartDailyVIPAnimator() { NotBuilt("SimpleBluePopupPrizeAnimator::StartDailyVIPAnimator"); }
void AdOfferPopupUI::SetPopupValue(RewardOffer) { NotBuilt("AdOfferPopupUI::SetPopupValue"); }
void DailyBonusUI::SetDailyBonusUIValues(bool, Vector2i) { NotBuilt("DailyBonusUI::SetDailyBonusUIValues"); }
void GenericClaimPopupUI::SetPopupValue(RewardOffer) { NotBuilt("GenericClaimPopupUI::SetPopupValue"); }
void LevelUpUI::SetLevelUpUIValues(LevelUpType, int) { NotBuilt("LevelUpUI::SetLevelUpUIValues"); }
