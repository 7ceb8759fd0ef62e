// Points and places, as everything about fishing cups writes them.
#pragma once
#include <string>

enum class FishingTournamentType : std::int32_t;

namespace CupTexts {
std::string Points(double weight);        // ten for each pound
std::string Place(int place);             // from 0: "1st"; "999+" for who comes after the thousandth; "-" for none
std::string Rules(std::int64_t ruleSet);  // in one line
}  // namespace CupTexts
