// Analytics that is called and not built yet. It has no effect on the game, so it is silent.
#include "services/analytics/NimbusAnalyticsHelper.h"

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
void NimbusAnalyticsHelper::TrackLifeCycle(int) {}
void NimbusAnalyticsHelper::TrackPlayerData() {}
