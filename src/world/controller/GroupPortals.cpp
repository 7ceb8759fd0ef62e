// Warps to other worlds, and what happens when the server refuses one.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "config/rules/WorldTypes.h"
#include "net/client/ControllerHelper.h"
#include "net/client/LoadingScreenController.h"
#include "net/client/SceneLoader.h"
#include "player/avatar/Player.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "services/analytics/MetriskAnalytics.h"
#include "services/analytics/NimbusAnalyticsHelper.h"
#include "ui/hud/NotificationController.h"
#include "world/controller/WorldController.h"

namespace {
// Where a newcomer goes first from the hub, by the method's beginning.
void TrackWayFromHub(const std::string& method) {
    if (!StaticPlayer::playerData || StaticPlayer::playerData->currentWorldType != WorldType::VantoraStation) return;
    constexpr std::pair<const char*, const char*> targets[] = {
        {"chat_", "ChatWorld"}, {"friend", "FriendWorld"}, {"npc", "EventWorld"}};
    for (const auto& [beginning, target] : targets)
        if (method.starts_with(beginning))
            NimbusAnalyticsHelper::TrackGoSomewhereFromVantoraStationFirstTimeHelper(target);
}
}  // namespace

void WorldController::WarpToWorld(const std::string& name, const std::string& method) {
    if (!ConfigData::CanWarpToWorld(name) || !ConfigData::CanWarpFromThisWorld()) {
        if (ControllerHelper::notificationController && player)
            ControllerHelper::notificationController->MakeNotification(NotificationType::CannotWarp,
                                                                       player->currentPlayerMapPoint);
        return;
    }
    TrackWayFromHub(method);
    MetriskAnalytics::TrackWorldWarp(method);
    StaticPlayer::GoingFromPortalToAnotherWorld();
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(name, "",
                                                {this, [this](WorldJoinResult result) { WarpToWorldFailed(result); }});
}

void WorldController::WarpToWorldFailed(WorldJoinResult result) {
    LogInfo("WarpToWorldFailed: {}", NameOf(result));
    if (StaticPlayer::DidServerChangeOnPortalFail()) {
        LogInfo("WarpToWorldFailed: Oh no! I'm stuck on a different server!");
        return SceneLoader::ReturnFromOtherServer();
    }
    LogInfo("WarpToWorldFailed but still here!");
    SceneLoader::ClearPotentialNewTargetValues();
    LoadingScreenController::HideLoading();
    if (!player) return;
    player->ResetPlayer();
    if (ControllerHelper::notificationController)
        ControllerHelper::notificationController->MakeNotification(result, player->currentPlayerMapPoint);
}
