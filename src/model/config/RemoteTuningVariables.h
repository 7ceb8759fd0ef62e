// Switches that the game's operator can change remotely (client/services/RemoteTuning.cpp). Until then, or if a switch
// is missing there, it has its value from here.
#pragma once
#include <array>
#include <cstdint>

namespace RemoteTuningVariables {
inline bool useFullTutorial = true;  // the tutorial continues through the main menu into the player's first world
inline std::array<bool, 5> showLoungeWorldInMainMenu{};  // by language
inline bool useNimbusAds = false, useAdverraAds = true;  // whose videos are shown
inline std::int32_t startErrorMessage = 0;  // what the title screen says when it can't connect; 0: the usual text
}  // namespace RemoteTuningVariables

namespace ConfigData {
inline bool ShowLoungeWorldInMainMenu(int languageSelection) {
    const auto& byLanguage = RemoteTuningVariables::showLoungeWorldInMainMenu;
    return std::size_t(languageSelection) < byLanguage.size() && byLanguage[std::size_t(languageSelection)];
}
}  // namespace ConfigData
