#include "model/items/Trophies.h"

std::string ITrophyFish::GetFormattedWeight() const {
    std::string text = fmt::format("{:.2f}", std::round(double(weight) * 100) / 100);
    if (text.ends_with('0')) text.pop_back();
    return text;
}

std::string AwardTrophyData::GetFormattedTime() const {
    const bool isOfCardSeason = blockType == BlockType::CardSeasonsTrophyFirst ||
                                blockType == BlockType::CardSeasonsTrophySecond ||
                                blockType == BlockType::CardSeasonsTrophyThird;
    return isOfCardSeason ? AwardTexts::Month(awardedTicks) : AwardTexts::Day(awardedTicks);
}
