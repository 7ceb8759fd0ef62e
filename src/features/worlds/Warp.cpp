#include "base/Text.h"
#include "config/rules/WorldTypes.h"
#include "config/text/TextManager.h"
#include "features/worlds/Worlds.h"
#include "net/client/ControllerHelper.h"
#include "net/client/SceneLoader.h"
#include "player/record/PlayerData.h"
#include "player/record/StaticPlayer.h"
#include "services/analytics/MetriskAnalytics.h"
#include "ui/popups/InfoPopupUI.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

void WarpToWorld(const std::string& worldName, const std::string& entryPoint, const char* analyticsMethod) {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world || !controller->player) return;
    const std::string target = ToUpper(worldName);
    if (controller->world->worldName == target) return InfoPopupUI::Say(Text("ALREADY_HERE"), Text("ALREADY_IN_WORLD"));
    if (!ConfigData::CanWarpFromThisWorld()) {
        const WorldType here = StaticPlayer::playerData->currentWorldType;
        return InfoPopupUI::Say(Text("NOT_ALLOWED"),
                                Text("CANT_WARP_FROM", {ConfigData::GetWorldNameFromWorldType(here)}));
    }
    if (!ConfigData::CanWarpToWorld(target))
        return InfoPopupUI::Say(Text("NOT_ALLOWED"), Text("CANT_WARP_TO", {target}));
    MetriskAnalytics::TrackWorldWarp(analyticsMethod);
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(target, entryPoint, {controller, [controller](WorldJoinResult result) {
                                                                         controller->WarpToWorldFailed(result);
                                                                     }});
}
