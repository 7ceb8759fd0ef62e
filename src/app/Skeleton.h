// "brindle --skeleton ItemSignUI" prints the pieces that a screen looks up but doesn't find, as a layout to start with.
#pragma once
#include <string>

bool PrintSkeleton(const std::string& screen);  // false if there is no such screen
