#include "base/NotBuilt.h"

#include "features/fishing/Fishing.h"
#include "model/player/StaticPlayer.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void Fishing::SetFishTournamentTrophyText(const std::string& baby, const std::string& fisherman, const std::string& pro) { NotBuilt("Fishing::SetFishTournamentTrophyText"); }
void StaticPlayer::OnTournamentTicketExpired() { NotBuilt("StaticPlayer::OnTournamentTicketExpired"); }
