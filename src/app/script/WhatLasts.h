// What outlives the display when it is made anew: a battle, somebody's request, words that were just said. Whatever
// play changes the window's size, all of that is there meanwhile.
#pragma once
#include <string>

namespace WhatLasts {
bool Begin();       // false where it can't be, as in the main menu
std::string End();  // what has gone meanwhile, if anything
}  // namespace WhatLasts
