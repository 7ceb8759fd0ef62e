// A new player's gender, skin tone and country. The tutorial opens the popup in the world; without the tutorial, a new
// game begins with a separate scene for it.
#pragma once
#include <functional>

namespace CharacterCreation {
void SetDue(bool isDue);  // for a new game; stays set until the character is finished, even if the game is closed
bool IsDue();

inline std::function<void()> whenDone;  // called once, after the popup has closed
}  // namespace CharacterCreation
