// When fishing tournaments run, by the server's clock, and how their rule sets are read: one bit a rule.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

enum class FishingTournamentRule : std::int32_t;
enum class FishingTournamentType : std::int32_t;

namespace FishingTournamentRules {
bool IsFishingTournamentRunning();     // every week from Friday 08:00 to Sunday 08:00
bool IsFishingProTournamentRunning();  // likewise, in the third week of a month
std::int64_t GetNextTournamentStartTimeTicks();

bool GetIsRuleEnabled(FishingTournamentRule rule, std::int64_t ruleSet);
FishingTournamentType GetCupTypeFromRuleSet(std::int64_t ruleSet);  // the end marker unless it names exactly one

inline std::optional<std::vector<std::string>> tournamentWinners;  // a name for each cup, once the server has told
}  // namespace FishingTournamentRules
