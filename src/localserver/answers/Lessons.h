// New players learn to play in a world of their own. Unfinished lessons start again the next time.
#pragma once
#include <string>

class Account;
class PlayerData;
enum class TutorialState : std::int32_t;

namespace Lessons {
void Begin(Account& account, TutorialState state);  // of a new player
void Resume(Account& account);                      // at each login
bool MayHelp(Account& account);                     // with missing items; only so often, or players could live on it
bool IsLearning(const PlayerData& player);          // their items are only lent, and they can't go anywhere else
}  // namespace Lessons
