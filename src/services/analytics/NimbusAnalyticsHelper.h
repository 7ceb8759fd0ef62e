// Events for the engine's analytics service. Those that no service takes yet go nowhere.
#pragma once
#include <string>

#include "net/client/HardReconnectReason.h"

namespace NimbusAnalyticsHelper {
void TrackAppLaunch();
void TrackNewInstall(int memoryInMegabytes);
void TrackPacketError(const std::string& error);
void TrackAutoKickReason(HardReconnectReason reason, int reasonParam);
void TrackAutoKickWorldKickReason(int reasonParam);
void TrackGoSomewhereFromVantoraStationFirstTimeHelper(const std::string& method);
void TrackVantoraStationFirstTime();
void TrackLifeCycle(int daysSinceAccountCreation);
void TrackPlayerData();
void TrackLanguageSetting(int languageSelection, bool showLoungeWorldInMainMenu);
}  // namespace NimbusAnalyticsHelper
