// The device's location decides whether the player is asked for their age.
#pragma once
#include <string_view>

namespace ConfigData {
constexpr bool ShouldShowAgeViewAtStartUp(std::string_view countryCode, std::string_view regionCode) {
    return countryCode == "US" && regionCode == "CA";
}
}  // namespace ConfigData
