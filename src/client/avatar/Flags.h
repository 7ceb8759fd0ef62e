#pragma once
#include <string>

// A country's flag inside a text; empty for a number without one.
std::string FlagOf(int countryCode);
