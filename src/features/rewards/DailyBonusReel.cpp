#include "features/rewards/DailyBonusReel.h"

namespace {
using enum DailyBonusRollId;
constexpr DailyBonusRollId places[DailyBonusReel::slots] = {RegularItem1, RegularGems1, RegularItem2,
                                                            RegularGems2, RegularItem5, RegularGems3,
                                                            RegularItem3, RegularGems4, RegularItem4};
constexpr int vipOffset = int(RollDailyBonus::firstVipItem) - int(RollDailyBonus::firstRegularItem);
constexpr int moreLaps = 3, slowSteps = 12;
constexpr float slowdown = 1.2f;
}  // namespace

DailyBonusRollId DailyBonusReel::RewardAt(int slot, bool isForVIPs) {
    return DailyBonusRollId(int(places[slot - 1]) + (isForVIPs ? vipOffset : 0));
}

int DailyBonusReel::SlotOf(DailyBonusRollId reward) {
    for (int slot = 1; slot <= slots; slot++)
        if (RewardAt(slot, false) == reward || RewardAt(slot, true) == reward) return slot;
    return 0;
}

std::vector<DailyBonusReel::Step> DailyBonusReel::StoppingRun(int nextSlot, int winner) {
    std::vector<Step> run;
    for (int slot = nextSlot; slot <= slots; slot++) run.push_back({slot, stepTime});
    for (int i = 0; i < moreLaps * slots; i++) run.push_back({i % slots + 1, stepTime});
    for (int slot = 1; slot <= winner; slot++) run.push_back({slot, stepTime});
    float wait = stepTime;
    for (std::size_t i = run.size() - slowSteps; i < run.size(); i++) run[i].wait = wait *= slowdown;
    return run;
}
