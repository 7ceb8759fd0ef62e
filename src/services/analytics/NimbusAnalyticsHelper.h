// Events for the engine's analytics service. Those that no service takes yet go nowhere.
#pragma once
#include <string>

#include "net/client/HardReconnectReason.h"
#include "world/model/WorldEnums.h"

// With its underlying type given, the enum can be passed by value without its header. The type
// must match the one in the full definition.
enum class ClanFaction : std::int32_t;

namespace NimbusAnalyticsHelper {
// The events return nothing, so a caller can't learn whether a service took them.
void TrackAppLaunch();
void TrackNewInstall(int memoryInMegabytes);
void TrackGoIntoDynamicWorld(WorldType type);
// This and the next two carry no arguments: the caller picks the event by the kind of world.
void TrackGoIntoWorldLockNormalWorld();
void TrackGoIntoSmallLockNormalWorld();
void TrackGoIntoEmptyNormalWorld();
void TrackPacketError(const std::string& error);
void TrackAutoKickReason(HardReconnectReason reason, int reasonParam);
void TrackAutoKickWorldKickReason(int reasonParam);
void TrackGoSomewhereFromVantoraStationFirstTimeHelper(const std::string& method);
void TrackVantoraStationFirstTime();
void TrackClanCreate(ClanFaction faction);
void TrackClanJoin(int clanLevel);  // the second service hears of it, too
void TrackClanTerminate();
void TrackLifeCycle(int daysSinceAccountCreation);
void TrackPlayerData();
void TrackLanguageSetting(int languageSelection, bool showLoungeWorldInMainMenu);
// The place is part of the event's name in these five, and only the type is passed as text.
void TrackPlayerDyingInNether(const std::string& type);
void TrackPlayerDyingInDeepNether(const std::string& type);
void TrackPlayerDyingInSecretBaseLaboratory(const std::string& type);
void TrackPlayerDyingInMining(const std::string& type);
void TrackPlayerDyingInHalloweenTower(const std::string& type);
}  // namespace NimbusAnalyticsHelper
