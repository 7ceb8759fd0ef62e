#include "model/data/FishingTournamentRules.h"

#include "model/config/TimeStamps.h"
#include "model/config/rules/Minigames.h"
#include "model/transport/BrindleTime.h"

namespace {
constexpr std::int64_t week = 7 * TimeSpan::ticksPerDay;

using Rule = FishingTournamentRule;

bool IsInProWeek(std::int64_t start) { return ConfigData::GetWeekNumberOfMonth(DateTime::FromTicks(start)) == 3; }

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
std::int64_t FishingTournamentRules::GetNextProTournamentStartTimeTicks() {
    std::int64_t start = GetNextTournamentStartTimeTicks();
    while (!IsInProWeek(start)) start += week;
    return start;
}
std::int64_t FishingTournamentRules::GetLastProTournamentStartTimeTicks() {
    std::int64_t start = GetNextTournamentStartTimeTicks() - week;
    while (!IsInProWeek(start)) start -= week;
    return start;
}
std::int64_t FishingTournamentRules::GetCurrentTournamentEndTimeTicks() {
    return IsFishingTournamentRunning() ? GetNextTournamentStartTimeTicks() - week + 2 * TimeSpan::ticksPerDay : 0;
}

// --- Rules. Each kind has its bits in the order of its enumeration

FishingTournamentRule FishingTournamentRules::GetRodTypeRuleBasedOnRodType(FishingRodTypes rod) {
    return rod == FishingRodTypes::None ? Rule::Unknown : Rule(int(Rule::RodBambooAllowed) + int(rod) - 1);
}
FishingTournamentRule FishingTournamentRules::GetFishSizeRuleBasedOnFishSize(FishSizes size) {
    return size == FishSizes::None ? Rule::Unknown : Rule(int(Rule::SizeTinyAllowed) + int(size) - 1);
}
FishingTournamentRule FishingTournamentRules::GetFishTypeRuleBasedOnFishType(FishTypes species) {
    if (species >= FishTypes::Herring && species <= FishTypes::Tuna)
        return Rule(int(Rule::TypeHerringAllowed) + int(species) - int(FishTypes::Herring));
    if (species >= FishTypes::DumbFish && species <= FishTypes::Piranha)
        return Rule(int(Rule::TypeDumbFishAllowed) + int(species) - int(FishTypes::DumbFish));
    return Rule::Unknown;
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

BlockType FishingTournamentRules::GetTrophy(FishingTournamentType cup, int place) {
    using enum BlockType;
    constexpr BlockType trophies[3][3] = {
        {TrophyFishingTournamentFirstBaby, TrophyFishingTournamentSecondBaby, TrophyFishingTournamentThirdBaby},
        {TrophyFishingTournamentFirstFisherman, TrophyFishingTournamentSecondFisherman,
         TrophyFishingTournamentThirdFisherman},
        {TrophyFishingTournamentFirst, TrophyFishingTournamentSecond, TrophyFishingTournamentThird}};
    const bool isThere = place >= 0 && place < 3 && cup < FishingTournamentType::END_OF_THE_ENUM;
    return isThere ? trophies[int(cup)][place] : None;
}
