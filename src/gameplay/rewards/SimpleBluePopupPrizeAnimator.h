// Announces gems that the server has granted, lets them fly to their counter, and adds them to the player's.
#pragma once

namespace SimpleBluePopupPrizeAnimator {
void StartDailyClanGemsAnimator();
void StartDailyVIPAnimator();
}  // namespace SimpleBluePopupPrizeAnimator
