#include "client/avatar/LocalAvatar.h"

#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"

Player* LocalAvatar() {
    const WorldController* controller = ControllerHelper::worldController;
    return controller ? controller->player.Get() : nullptr;
}
