// Which sounds the player hears, for scripts and tests.
#pragma once
#include <string>
#include <vector>

// The last clip of each source, if one would notice it on a phone in a quiet room. Loops count only while they play.
std::vector<std::string> HeardClips();
