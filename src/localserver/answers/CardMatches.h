// Matches of the card game, between players in any worlds or against the computer.
#pragma once
#include <string>

#include "model/config/CardGameTypes.h"

class PlayerData;
class Server;

namespace CardMatches {
inline constexpr int houseCut = 5;  // percent of the stakes

// Tells both players; the match begins when their clients are ready. The loser pays the stake.
void Arrange(Server& server, const std::string& first, const std::string& second, MultiplayerMinigameType type,
             int wager = 0);
bool IsPlaying(Server& server, const std::string& playerId);  // or about to
bool HasDeckFor(const PlayerData& player, MultiplayerMinigameType type);
bool CanPlay(const PlayerData& player, MultiplayerMinigameType type, int wager);
}  // namespace CardMatches
