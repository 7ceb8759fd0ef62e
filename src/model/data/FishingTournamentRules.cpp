#include "model/data/FishingTournamentRules.h"

#include "model/config/TimeStamps.h"
#include "model/config/rules/Minigames.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr std::int64_t week = 7 * TimeSpan::ticksPerDay;

std::int64_t TicksIntoWeek(DateTime now) {
    return ((now - DateTime::FromDate(2019, 1, 11, 8)).ticks % week + week) % week;
}
}  // namespace

bool FishingTournamentRules::IsFishingTournamentRunning() {
    return TicksIntoWeek(BrindleTime::Get()) < 48 * TimeSpan::ticksPerHour;
}
bool FishingTournamentRules::IsFishingProTournamentRunning() {
    return ConfigData::GetWeekNumberOfMonth(BrindleTime::Get()) == 3 && IsFishingTournamentRunning();
}
std::int64_t FishingTournamentRules::GetNextTournamentStartTimeTicks() {
    const DateTime now = BrindleTime::Get();
    return now.ticks - TicksIntoWeek(now) + week;
}

bool FishingTournamentRules::GetIsRuleEnabled(FishingTournamentRule rule, std::int64_t ruleSet) {
    return int(rule) > 0 && int(rule) < 64 && (ruleSet >> int(rule) & 1);
}

FishingTournamentType FishingTournamentRules::GetCupTypeFromRuleSet(std::int64_t ruleSet) {
    using enum FishingTournamentRule;
    using enum FishingTournamentType;
    const bool baby = GetIsRuleEnabled(TournamentBabyCup, ruleSet), pro = GetIsRuleEnabled(TournamentProCup, ruleSet),
               fishermans = GetIsRuleEnabled(TournamentFishermansCup, ruleSet);
    if (baby + fishermans + pro != 1) return END_OF_THE_ENUM;
    return baby ? BabyCup : fishermans ? FishermansCup : ProCup;
}
