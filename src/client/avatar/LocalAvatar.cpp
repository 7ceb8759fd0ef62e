#include "client/avatar/LocalAvatar.h"

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/ui/framework/RootUI.h"
#include "client/world/WorldController.h"

Player* LocalAvatar() {
    const WorldController* controller = ControllerHelper::worldController;
    return controller ? controller->player.Get() : nullptr;
}

bool IsPlayingMinigame() {
    const RootUI* screens = ControllerHelper::rootUI;
    const Player* avatar = LocalAvatar();
    return screens && ((avatar && avatar->IsFishing()) || screens->GetTopMostMenuItem() == Screen::ArchaeologyGameUI);
}
