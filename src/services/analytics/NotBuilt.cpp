/*
 * Gives the analytics events bodies that do nothing but hand their own name to NotBuilt. The
 * arguments are dropped, which is why the parameters have no names. These are ordinary
 * definitions, not weak ones: whoever writes a real body must take the line away here in the same
 * change, or the event is defined twice. The names are plain text, so renaming an event means
 * changing its string as well.
 */
#include "base/NotBuilt.h"

#include "services/analytics/MetriskAnalytics.h"
#include "services/analytics/NimbusAnalyticsHelper.h"

// clang-format off
void MetriskAnalytics::TrackLevelUp(int, int, int) { NotBuilt("MetriskAnalytics::TrackLevelUp"); }
void MetriskAnalytics::TrackPlayerSetEmail() { NotBuilt("MetriskAnalytics::TrackPlayerSetEmail"); }
// Both forms of TrackAddGems pass the same text, so a report doesn't show which of the two was
// called.
void MetriskAnalytics::TrackAddGems(int) { NotBuilt("MetriskAnalytics::TrackAddGems"); }
void MetriskAnalytics::TrackAddGems(std::string_view, int) { NotBuilt("MetriskAnalytics::TrackAddGems"); }
void MetriskAnalytics::TrackCurrencyGems(bool, int) { NotBuilt("MetriskAnalytics::TrackCurrencyGems"); }
void MetriskAnalytics::TrackInAppPurchase(std::string_view, std::string_view, int, int, std::string_view) { NotBuilt("MetriskAnalytics::TrackInAppPurchase"); }
// The run arrives by reference. A body that sends it later needs its own copy.
void MetriskAnalytics::TrackMiningEnd(const PlayerPresenter::MineRun&) { NotBuilt("MetriskAnalytics::TrackMiningEnd"); }
// DailyQuest is only declared by the headers here. A body that looks into the quest has to include
// data/DailyQuest.h.
void MetriskAnalytics::TrackTutorialQuestCompleted(const DailyQuest&) { NotBuilt("MetriskAnalytics::TrackTutorialQuestCompleted"); }
void MetriskAnalytics::TrackUIInteraction(std::string_view, std::string_view) { NotBuilt("MetriskAnalytics::TrackUIInteraction"); }
void MetriskAnalytics::TrackFriends(std::string_view) { NotBuilt("MetriskAnalytics::TrackFriends"); }
void MetriskAnalytics::TrackPopupShown(std::string_view) { NotBuilt("MetriskAnalytics::TrackPopupShown"); }
void MetriskAnalytics::TrackFTUEButtonChoice(std::string_view, std::string_view) { NotBuilt("MetriskAnalytics::TrackFTUEButtonChoice"); }
void MetriskAnalytics::TrackWorldFavorite(std::string_view) { NotBuilt("MetriskAnalytics::TrackWorldFavorite"); }
void MetriskAnalytics::TrackWorldCreated() { NotBuilt("MetriskAnalytics::TrackWorldCreated"); }
void MetriskAnalytics::TrackWorldWarp(std::string_view) { NotBuilt("MetriskAnalytics::TrackWorldWarp"); }

// From here on the functions belong to a namespace, not a class. Their parameters must still match
// the header: a qualified definition without a matching declaration doesn't compile.
void NimbusAnalyticsHelper::TrackAppLaunch() { NotBuilt("NimbusAnalyticsHelper::TrackAppLaunch"); }
void NimbusAnalyticsHelper::TrackNewInstall(int) { NotBuilt("NimbusAnalyticsHelper::TrackNewInstall"); }
void NimbusAnalyticsHelper::TrackGoIntoDynamicWorld(WorldType) { NotBuilt("NimbusAnalyticsHelper::TrackGoIntoDynamicWorld"); }
void NimbusAnalyticsHelper::TrackGoIntoWorldLockNormalWorld() { NotBuilt("NimbusAnalyticsHelper::TrackGoIntoWorldLockNormalWorld"); }
void NimbusAnalyticsHelper::TrackGoIntoSmallLockNormalWorld() { NotBuilt("NimbusAnalyticsHelper::TrackGoIntoSmallLockNormalWorld"); }
void NimbusAnalyticsHelper::TrackGoIntoEmptyNormalWorld() { NotBuilt("NimbusAnalyticsHelper::TrackGoIntoEmptyNormalWorld"); }
void NimbusAnalyticsHelper::TrackPacketError(const std::string&) { NotBuilt("NimbusAnalyticsHelper::TrackPacketError"); }
void NimbusAnalyticsHelper::TrackAutoKickReason(HardReconnectReason, int) { NotBuilt("NimbusAnalyticsHelper::TrackAutoKickReason"); }
// Takes the bare number, while TrackAutoKickReason has the reason beside it.
void NimbusAnalyticsHelper::TrackAutoKickWorldKickReason(int) { NotBuilt("NimbusAnalyticsHelper::TrackAutoKickWorldKickReason"); }
void NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper(const std::string&) { NotBuilt("NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper"); }
void NimbusAnalyticsHelper::TrackVantoraStationFirstTime() { NotBuilt("NimbusAnalyticsHelper::TrackVantoraStationFirstTime"); }
void NimbusAnalyticsHelper::TrackLanguageSetting(int, bool) { NotBuilt("NimbusAnalyticsHelper::TrackLanguageSetting"); }
void NimbusAnalyticsHelper::TrackLifeCycle(int) { NotBuilt("NimbusAnalyticsHelper::TrackLifeCycle"); }
void NimbusAnalyticsHelper::TrackPlayerData() { NotBuilt("NimbusAnalyticsHelper::TrackPlayerData"); }
// The five events for dying share one signature and differ only in the place, so their real bodies
// could share one helper that takes the place as an argument.
void NimbusAnalyticsHelper::TrackPlayerDyingInNether(const std::string&) { NotBuilt("NimbusAnalyticsHelper::TrackPlayerDyingInNether"); }
void NimbusAnalyticsHelper::TrackPlayerDyingInDeepNether(const std::string&) { NotBuilt("NimbusAnalyticsHelper::TrackPlayerDyingInDeepNether"); }
void NimbusAnalyticsHelper::TrackPlayerDyingInSecretBaseLaboratory(const std::string&) { NotBuilt("NimbusAnalyticsHelper::TrackPlayerDyingInSecretBaseLaboratory"); }
void NimbusAnalyticsHelper::TrackPlayerDyingInMining(const std::string&) { NotBuilt("NimbusAnalyticsHelper::TrackPlayerDyingInMining"); }
void NimbusAnalyticsHelper::TrackPlayerDyingInHalloweenTower(const std::string&) { NotBuilt("NimbusAnalyticsHelper::TrackPlayerDyingInHalloweenTower"); }
