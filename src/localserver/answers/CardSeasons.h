#pragma once
#include "localserver/Server.h"

namespace CardStandings {
void Note(Server& server, const PlayerData& player);  // after a match of the season
bool HasPrizes(const PlayerData& player);             // of a season that is over; they wait to be claimed
}  // namespace CardStandings
