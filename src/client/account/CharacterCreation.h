// A new player's gender, skin tone and country. The tutorial opens its popup in the world; without it, a new game
// begins with a scene of its own.
#pragma once
#include <functional>

namespace CharacterCreation {
void SetDue(bool isDue);  // for a new game; it stays so until the character stands, also after the game was closed
bool IsDue();

inline std::function<void()> whenDone;  // once, after the popup has gone
}  // namespace CharacterCreation
