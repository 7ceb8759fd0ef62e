// New players learn to play in a world of their own. Whatever they leave unfinished begins anew the next time.
#pragma once
#include <string>

class Account;
class PlayerData;
enum class TutorialState : std::int32_t;

namespace Lessons {
void Begin(Account& account, TutorialState state);  // of a new player
void Resume(Account& account);                      // at each login
bool MayHelp(Account& account);                     // with things once more; not for ever, or one lives on it
bool IsLearning(const PlayerData& player);          // until then his things are lent to him, and he goes nowhere else
}  // namespace Lessons
