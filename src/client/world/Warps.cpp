// Warps to other worlds, and what happens when the server refuses one.
#include "base/EnumNames.h"
#include "base/Log.h"
#include "client/avatar/Player.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/services/analytics/NimbusAnalyticsHelper.h"
#include "client/session/ControllerHelper.h"
#include "client/session/LoadingScreenController.h"
#include "client/session/MessageReading.h"
#include "client/session/SceneLoader.h"
#include "client/ui/hud/NotificationController.h"
#include "client/world/WorldController.h"
#include "model/config/rules/WorldTypes.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"

namespace {
// Tracks where a newcomer first goes from the hub, which is derived from the start of `method`.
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
    if (!ConfigData::CanWarpToWorld(name) || !ConfigData::CanWarpFromThisWorld())
        return MessageReading::Notify(NotificationType::CannotWarp);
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
