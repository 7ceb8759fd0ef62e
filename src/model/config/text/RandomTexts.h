// Picks one of several texts at random. The text of the key PREFIX + "COUNT" is their number; the texts themselves have
// the keys PREFIX + "0" and so on.
#pragma once
#include <string>

namespace TextManager {
int GetRandomTextIndex(const std::string& prefix);     // -1 if the count is missing or not a number
std::string GetRandomText(const std::string& prefix);  // empty then
}  // namespace TextManager
