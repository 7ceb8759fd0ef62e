// Where the device is, for the question of the player's age.
#pragma once
#include <string_view>

namespace ConfigData {
constexpr bool ShouldShowAgeViewAtStartUp(std::string_view countryCode, std::string_view regionCode) {
    return countryCode == "US" && regionCode == "CA";
}
}  // namespace ConfigData
