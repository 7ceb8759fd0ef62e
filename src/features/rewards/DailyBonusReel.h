// How the highlight runs over the nine prizes of the daily bonus, numbered from 1, until it stops on the one that was
// won.
#pragma once
#include <vector>

#include "model/data/RollDailyBonus.h"

namespace DailyBonusReel {
constexpr int slots = 9;
constexpr float stepTime = 0.06f;  // seconds, until the prize is known

DailyBonusRollId RewardAt(int slot, bool isForVIPs);  // items on the odd places, the best one in the middle
int SlotOf(DailyBonusRollId reward);                  // 0 for none

struct Step {
    int slot = 0;
    float wait = 0;  // before it
};
// To the end of the lap, three laps more, and on to the winner, slower and slower.
std::vector<Step> StoppingRun(int nextSlot, int winner);
}  // namespace DailyBonusReel
