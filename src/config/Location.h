// Where the device is, for the question of the player's age.
#pragma once
#include <string>
#include <string_view>

namespace ConfigData {
// Of the service that knows where an address is: settings of whoever runs the game, empty when there is none.
inline std::string locationServiceAddress, locationServiceKey;

std::string GetLocationServiceURI(std::string_view ip);
constexpr bool ShouldShowAgeViewAtStartUp(std::string_view countryCode, std::string_view regionCode) {
    return countryCode == "US" && regionCode == "CA";
}
}  // namespace ConfigData
