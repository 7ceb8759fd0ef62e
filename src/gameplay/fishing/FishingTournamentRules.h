// What the server has told of the fishing cups.
#pragma once
#include <optional>
#include <string>
#include <vector>

namespace FishingTournamentRules {
inline std::optional<std::vector<std::string>> tournamentWinners;  // a name for each cup; nothing until they are told
}
