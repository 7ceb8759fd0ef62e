// What all strikes have in common, whatever they hit: weapons can be worn out, and some of them speak.
#pragma once
#include "base/Vectors.h"
#include "model/world/BlockType.h"

namespace Weapons {
bool IsBroken(BlockType weapon);  // its hits are still shown, but the server only hears of a swing
void ShowBroken(BlockType weapon, Vector2i mapPoint);
int Speak(BlockType weapon, Vector2i mapPoint);  // returns the number of the text that it shows; -1 for none
}  // namespace Weapons
