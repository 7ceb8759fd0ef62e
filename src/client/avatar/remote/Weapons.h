// What all blows have in common, whoever takes them: weapons that are worn out, and those that speak.
#pragma once
#include "base/Vectors.h"
#include "model/world/BlockType.h"

namespace Weapons {
bool IsBroken(BlockType weapon);  // it still touches, but the server only hears of a swing
void ShowBroken(BlockType weapon, Vector2i mapPoint);
int Speak(BlockType weapon, Vector2i mapPoint);  // the number of the text that is shown; -1 for none
}  // namespace Weapons
