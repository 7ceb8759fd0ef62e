// When fishing tournaments run, by the server's clock, and how to read their rule sets, which have one bit per rule.
#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

enum class BlockType : std::int32_t;
enum class FishSizes : std::int32_t;
enum class FishTypes : std::int32_t;
enum class FishingRodTypes : std::int32_t;
enum class FishingTournamentRule : std::int32_t;
enum class FishingTournamentType : std::int32_t;

namespace FishingTournamentRules {
bool IsFishingTournamentRunning();               // every week from Friday 08:00 to Sunday 08:00
bool IsFishingProTournamentRunning();            // likewise, in the third week of a month
std::int64_t GetNextTournamentStartTimeTicks();  // always later than now
std::int64_t GetNextProTournamentStartTimeTicks();
std::int64_t GetLastProTournamentStartTimeTicks();  // possibly the current one
std::int64_t GetCurrentTournamentEndTimeTicks();

FishingTournamentRule GetRodTypeRuleBasedOnRodType(FishingRodTypes rod);
FishingTournamentRule GetFishSizeRuleBasedOnFishSize(FishSizes size);
FishingTournamentRule GetFishTypeRuleBasedOnFishType(FishTypes species);  // Unknown for crabs, which never count
bool GetIsRuleEnabled(FishingTournamentRule rule, std::int64_t ruleSet);
FishingTournamentType GetCupTypeFromRuleSet(std::int64_t ruleSet);  // END_OF_THE_ENUM unless it contains exactly one

// A range of places with the same prize, counted from 0.
struct PrizeRange {
    int first, last;
};
inline constexpr std::array<PrizeRange, 7> prizeRanges{{{0, 0}, {1, 1}, {2, 2}, {3, 9}, {10, 24}, {25, 49}, {50, 99}}};
BlockType GetTrophy(FishingTournamentType cup, int place);  // None after the third place

// --- Received from the server, for each cup
inline std::int64_t nextCacheReloadTimeTicks = 0;  // when the rest is out of date
inline std::optional<std::vector<std::int64_t>> tournamentRules;
inline std::optional<std::vector<std::int32_t>> tournamentFees, tournamentDurations;  // byte coins, minutes
inline std::array<std::optional<std::vector<std::int32_t>>, 3> tournamentPrizes;      // gems for each range
inline std::optional<std::vector<std::string>> tournamentWinners;                     // "-" for nobody
}  // namespace FishingTournamentRules
