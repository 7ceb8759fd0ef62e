// For what may also be asked outside of worlds.
#pragma once
#include "net/client/ControllerHelper.h"
#include "world/controller/WorldController.h"
#include "world/model/World.h"

inline World* FindWorld() {
    const WorldController* controller = ControllerHelper::worldController;
    return controller ? controller->world.get() : nullptr;
}
