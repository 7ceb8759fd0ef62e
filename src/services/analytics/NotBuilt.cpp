// Analytics that is called and not built yet. It has no effect on the game, so it is silent.
#include "services/analytics/MetriskAnalytics.h"
#include "services/analytics/NimbusAnalyticsHelper.h"

void MetriskAnalytics::TrackPlayerSetEmail() {}
void MetriskAnalytics::TrackAddGems(int) {}
void MetriskAnalytics::TrackUIInteraction(std::string_view, std::string_view) {}
void MetriskAnalytics::TrackPopupShown(std::string_view) {}
void MetriskAnalytics::TrackWorldWarp(std::string_view) {}
void MetriskAnalytics::TrackWorldFavorite(std::string_view) {}
void MetriskAnalytics::TrackWorldCreated() {}

void NimbusAnalyticsHelper::TrackAppLaunch() {}
void NimbusAnalyticsHelper::TrackNewInstall(int) {}
void NimbusAnalyticsHelper::TrackGoIntoDynamicWorld(WorldType) {}
void NimbusAnalyticsHelper::TrackGoIntoWorldLockNormalWorld() {}
void NimbusAnalyticsHelper::TrackGoIntoSmallLockNormalWorld() {}
void NimbusAnalyticsHelper::TrackGoIntoEmptyNormalWorld() {}
void NimbusAnalyticsHelper::TrackPacketError(const std::string&) {}
void NimbusAnalyticsHelper::TrackAutoKickReason(HardReconnectReason, int) {}
void NimbusAnalyticsHelper::TrackAutoKickWorldKickReason(int) {}
void NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper(const std::string&) {}
void NimbusAnalyticsHelper::TrackVantoraStationFirstTime() {}
void NimbusAnalyticsHelper::TrackLanguageSetting(int, bool) {}
void NimbusAnalyticsHelper::TrackLifeCycle(int) {}
void NimbusAnalyticsHelper::TrackPlayerData() {}
void NimbusAnalyticsHelper::TrackPlayerDyingInNether(const std::string&) {}
void NimbusAnalyticsHelper::TrackPlayerDyingInDeepNether(const std::string&) {}
void NimbusAnalyticsHelper::TrackPlayerDyingInSecretBaseLaboratory(const std::string&) {}
void NimbusAnalyticsHelper::TrackPlayerDyingInMining(const std::string&) {}
void NimbusAnalyticsHelper::TrackPlayerDyingInHalloweenTower(const std::string&) {}
