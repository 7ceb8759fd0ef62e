// What reaches the player's ears, for scripts and tests, which have none.
#pragma once
#include <string>
#include <vector>

// The last clip of each source, if a person would notice it on a phone in a quiet room. What goes on and on counts only
// while it plays.
std::vector<std::string> HeardClips();
