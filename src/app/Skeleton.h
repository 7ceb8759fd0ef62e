// "brindle --skeleton ItemSignUI" prints as a layout what a screen looks up and doesn't find, to start its drawing
// from.
#pragma once
#include <string>

bool PrintSkeleton(const std::string& screen);  // false when there is no such class
