// Points, places and rules of the fishing cups as texts.
#pragma once
#include <string>

namespace CupTexts {
std::string Points(double weight);        // ten for each pound
std::string Place(int place);             // from 0: "1st"
std::string Rules(std::int64_t ruleSet);  // in one line

// For labels with several colours. The label's own colour is white, as it tints all others.
inline constexpr const char* ink = "#4A2A2A";
std::string Colored(const std::string& text, const char* color = ink);
}  // namespace CupTexts
