// What the server says while two players settle on a match; the match itself begins in CardMatch.h.
#pragma once
#include <string>
#include <vector>

#include "model/config/CardGameTypes.h"

namespace CardChallenges {
struct Terms {  // -1 for what stays as it is
    MultiplayerMinigameType type = MultiplayerMinigameType::None;
    int wager = -1, houseCut = -1;                      // in byte coins, in percent
    std::vector<std::int32_t> wagers, opponentsWagers;  // that each can pay
};
void Received(const std::string& from);
void Answered(const std::string& by, bool isPossible, const Terms& terms);
void Accepted(const std::string& by, bool isPossible,
              const Terms& terms);  // "by" the player himself: he learns the terms
void Changed(const Terms& terms);
void Cancelled(const std::string& by);
void GameRequested(const std::string& by, const Terms& terms);  // the challenger is ready
void GameRequestAnswered(const std::string& by, bool isPossible);
int Stake();       // that both see
bool HasAgreed();  // who was challenged, to a match of which he hasn't heard yet
void Forget();     // the match begins, or the server has called it off
}  // namespace CardChallenges

// While the player looks for somebody unknown.
namespace CardMatchmaking {
void Started(int seconds);  // the time that it usually takes
void Ended();               // a match begins
void Failed(const std::string& reasonKey);
}  // namespace CardMatchmaking
