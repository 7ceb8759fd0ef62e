// Analytics that is called and not built yet. It has no effect on the game, so it is silent.
#include "services/analytics/MetriskAnalytics.h"
#include "services/analytics/NimbusAnalyticsHelper.h"

void MetriskAnalytics::TrackPlayerSetEmail() {}
void MetriskAnalytics::TrackAddGems(int) {}
void MetriskAnalytics::TrackUIInteraction(std::string_view, std::string_view) {}
void MetriskAnalytics::TrackWorldCreated() {}

void NimbusAnalyticsHelper::TrackAppLaunch() {}
void NimbusAnalyticsHelper::TrackNewInstall(int) {}
void NimbusAnalyticsHelper::TrackPacketError(const std::string&) {}
void NimbusAnalyticsHelper::TrackAutoKickReason(HardReconnectReason, int) {}
void NimbusAnalyticsHelper::TrackAutoKickWorldKickReason(int) {}
void NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper(const std::string&) {}
void NimbusAnalyticsHelper::TrackVantoraStationFirstTime() {}
void NimbusAnalyticsHelper::TrackLanguageSetting(int, bool) {}
void NimbusAnalyticsHelper::TrackLifeCycle(int) {}
void NimbusAnalyticsHelper::TrackPlayerData() {}
