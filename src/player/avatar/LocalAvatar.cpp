#include "player/avatar/LocalAvatar.h"

#include "net/client/ControllerHelper.h"
#include "player/avatar/Player.h"
#include "world/controller/WorldController.h"

Player* LocalAvatar() {
    const WorldController* controller = ControllerHelper::worldController;
    return controller ? controller->player.Get() : nullptr;
}
