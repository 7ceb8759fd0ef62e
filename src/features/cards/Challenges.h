// The server's messages while two players agree on a match; the match itself begins in CardMatch.h.
#pragma once
#include <string>
#include <vector>

#include "model/config/CardGameTypes.h"

namespace CardChallenges {
struct Terms {  // -1 leaves a value as it is
    MultiplayerMinigameType type = MultiplayerMinigameType::None;
    int wager = -1, houseCut = -1;                      // in byte coins, in percent
    std::vector<std::int32_t> wagers, opponentsWagers;  // that each can pay
};
void Received(const std::string& from);
void Answered(const std::string& by, bool isPossible, const Terms& terms);
void Accepted(const std::string& by, bool isPossible,
              const Terms& terms);  // if `by` is this player, brings the terms
void Changed(const Terms& terms);
void Cancelled(const std::string& by);
void GameRequested(const std::string& by, const Terms& terms);  // the challenger is ready
void GameRequestAnswered(const std::string& by, bool isPossible);
int Stake();       // in byte coins
bool HasAgreed();  // this challenged player has accepted, and waits for the match
void Forget();     // when the match begins, or the server has called it off
}  // namespace CardChallenges

// The search for an opponent in any world.
namespace CardMatchmaking {
void Started(int seconds);  // the usual duration
void Ended();               // a match begins
void Failed(const std::string& reasonKey);
}  // namespace CardMatchmaking
