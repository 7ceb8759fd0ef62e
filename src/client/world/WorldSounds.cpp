#include "client/world/WorldSounds.h"

#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

void BringWorldsSoundsBack() {
    WorldController* controller = ControllerHelper::worldController;
    if (!controller || !controller->world || SessionState::connectionStatus != PlayerConnectionStatus::InRoom) return;
    controller->PlayMusic(controller->world->musicIndex);
    controller->PlayAmbient(controller->world->ambientIndex);
}
