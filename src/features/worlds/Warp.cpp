#include "base/Text.h"
#include "client/services/analytics/MetriskAnalytics.h"
#include "client/session/ControllerHelper.h"
#include "client/session/SceneLoader.h"
#include "client/ui/popups/InfoPopupUI.h"
#include "client/world/WorldController.h"
#include "features/worlds/Worlds.h"
#include "model/config/rules/WorldTypes.h"
#include "model/config/text/TextManager.h"
#include "model/player/PlayerData.h"
#include "model/player/StaticPlayer.h"
#include "model/world/World.h"

void WarpToWorld(const std::string& worldName, const std::string& entryPoint, const char* analyticsMethod) {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world || !controller->player) return;
    const std::string target = ToUpper(worldName);
    if (controller->world->worldName == target) return InfoPopupUI::Say(Text("ALREADY_HERE"), Text("ALREADY_IN_WORLD"));
    if (!ConfigData::CanWarpFromThisWorld()) {
        const WorldType here = StaticPlayer::playerData->currentWorldType;
        return InfoPopupUI::Say(Text("CANT_USE_HERE"),
                                Text("CANT_WARP_FROM", {ConfigData::GetWorldNameFromWorldType(here)}));
    }
    if (!ConfigData::CanWarpToWorld(target))
        return InfoPopupUI::Say(Text("CANT_USE_HERE"), Text("CANT_WARP_TO", {target}));
    if (analyticsMethod) MetriskAnalytics::TrackWorldWarp(analyticsMethod);
    SceneLoader::CheckIfWeCanGoFromWorldToWorld(target, entryPoint, {controller, [controller](WorldJoinResult result) {
                                                                         controller->WarpToWorldFailed(result);
                                                                     }});
}
