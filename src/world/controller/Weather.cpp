// What hangs over the whole world.
#include "net/client/ControllerHelper.h"
#include "ui/framework/RootUI.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

void WorldController::ChangeLighting(LightingType type) {
    world->worldLightingType = type;
    if (ControllerHelper::rootUI) ControllerHelper::rootUI->SetWorldLighting();
}
