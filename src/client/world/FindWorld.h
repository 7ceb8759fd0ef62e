// For code that also runs outside worlds, where this is null.
#pragma once
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"
#include "model/world/World.h"

inline World* FindWorld() {
    const WorldController* controller = ControllerHelper::worldController;
    return controller ? controller->world.get() : nullptr;
}
