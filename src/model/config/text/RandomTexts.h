// Lines of which one is picked at random: their number stands in the text of PREFIX + "COUNT", the lines in those of
// PREFIX + "0" and so on.
#pragma once
#include <string>

namespace TextManager {
int GetRandomTextIndex(const std::string& prefix);     // -1 when the count is missing or no number
std::string GetRandomText(const std::string& prefix);  // empty then
}  // namespace TextManager
