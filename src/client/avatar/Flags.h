#pragma once
#include <string>

// A country's flag as a sprite tag for labels; empty if there is none for the number.
std::string FlagOf(int countryCode);
