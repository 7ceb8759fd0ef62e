#include "features/fishing/CupTexts.h"

#include "model/config/text/TextFormats.h"
#include "model/config/text/ValueNames.h"

std::string CupTexts::Points(double weight) {
    return TextManager::SeparateThousandsWithSpaces(std::int32_t(std::max(0.0, weight) * 10 + 1e-6));
}
std::string CupTexts::Place(int place) {
    return TextManager::GetPlaceText(place, TextManager::GetOrderSuffix(place + 1));
}
std::string CupTexts::Rules(std::int64_t ruleSet) {
    std::string all;
    for (const std::string& line : TextManager::GetFishingTournamentShortRules(ruleSet))
        if (!line.empty()) all += (all.empty() ? "" : " | ") + line;
    return all;
}
std::string CupTexts::Colored(const std::string& text, const char* color) {
    return std::string("<") + color + ">" + text + "</color>";
}
