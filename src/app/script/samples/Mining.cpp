// What the screens of the mines show.
#include "features/mining/Mining.h"

#include "app/script/ScreenSample.h"

namespace {
using RollRoulettePrize::PrizePoolType;

template <PrizePoolType pool, RewardLevel level>
void ShowPrizes() {
    MiningRoulettePrizeListUI::Show(pool, level);
}
const ScreenSample ENTRY[] = {
    {Screen::MiningRoulettePrizeListUI, ShowPrizes<PrizePoolType::Mining, RewardLevel::ThreeStar>},
    {Screen::MiningRoulettePrizeListUI, ShowPrizes<PrizePoolType::JetRace, RewardLevel::TwoStar>, "race"}};
}  // namespace
