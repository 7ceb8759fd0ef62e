// Events for the engine's analytics service. Those that no service takes yet go nowhere.
#pragma once
#include <string>
#include <vector>

#include "net/client/HardReconnectReason.h"
#include "world/model/WorldEnums.h"

struct RequiredIngredient;
enum class BlockType : std::int32_t;

namespace NimbusAnalyticsHelper {
void TrackAppLaunch();
void TrackNewInstall(int memoryInMegabytes);
void TrackGoIntoDynamicWorld(WorldType type);
void TrackGoIntoWorldLockNormalWorld();
void TrackGoIntoSmallLockNormalWorld();
void TrackGoIntoEmptyNormalWorld();
void TrackPacketError(const std::string& error);
void TrackAutoKickReason(HardReconnectReason reason, int reasonParam);
void TrackAutoKickWorldKickReason(int reasonParam);
void TrackGoSomewhereFromVantoraStationFirstTimeHelper(const std::string& method);
void TrackVantoraStationFirstTime();
void TrackLifeCycle(int daysSinceAccountCreation);
void TrackPlayerData();
void TrackLanguageSetting(int languageSelection, bool showLoungeWorldInMainMenu);
void TrackPlayerDyingInNether(const std::string& type);
void TrackPlayerDyingInDeepNether(const std::string& type);
void TrackPlayerDyingInSecretBaseLaboratory(const std::string& type);
void TrackPlayerDyingInMining(const std::string& type);
void TrackPlayerDyingInHalloweenTower(const std::string& type);

// --- Machines and stations
void TrackColorOMatCraft(BlockType type, int amount, int gemsCharged);
void TrackColorOMatSkip(BlockType type, int amount, int gemsCharged);
void TrackRecycler(const std::string& actionType);  // "RecycleItem" or "ClaimPrize"
void TrackFishingGearCraft(BlockType type, int amount, const std::vector<RequiredIngredient>& ingredients, int gems);
void TrackMiningGearCraft(BlockType type, int amount, const std::vector<RequiredIngredient>& ingredients, int gems);
void TrackFlyingMountCraft(BlockType type, int amount, const std::vector<RequiredIngredient>& ingredients, int gems);
}  // namespace NimbusAnalyticsHelper
