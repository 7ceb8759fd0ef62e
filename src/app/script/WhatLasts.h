// What must survive when the display is rebuilt: a battle, somebody's request, a speech bubble. Whenever a script
// changes the window's size, all of these are present.
#pragma once
#include <string>

namespace WhatLasts {
bool Begin();       // false where they can't exist, as in the main menu
std::string End();  // what has disappeared, if anything
}  // namespace WhatLasts
