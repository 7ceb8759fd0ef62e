// Switches that the makers can turn from afar (client/services/RemoteTuning.cpp). Until they do, or when a switch is
// missing there, it has the value that stands here.
#pragma once
#include <array>
#include <cstdint>

namespace RemoteTuningVariables {
inline bool useFullTutorial = true;  // the tutorial goes on through the main menu, into the player's first world
inline std::array<bool, 5> showLoungeWorldInMainMenu{};  // by language
inline bool useNimbusAds = false, useAdverraAds = true;  // whose videos are shown
inline std::int32_t startErrorMessage = 0;  // what the title screen says when it can't connect; 0 for the usual
}  // namespace RemoteTuningVariables

namespace ConfigData {
inline bool ShowLoungeWorldInMainMenu(int languageSelection) {
    const auto& byLanguage = RemoteTuningVariables::showLoungeWorldInMainMenu;
    return std::size_t(languageSelection) < byLanguage.size() && byLanguage[std::size_t(languageSelection)];
}
}  // namespace ConfigData
