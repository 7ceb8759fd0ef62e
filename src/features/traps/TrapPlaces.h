// How far a trap is from who hears it.
#pragma once
#include "client/avatar/Player.h"
#include "client/session/ControllerHelper.h"
#include "client/world/WorldController.h"

inline float DistanceToAvatar(Vector2 place) {
    const WorldController* controller = ControllerHelper::worldController;
    const Player* avatar = controller ? controller->player : nullptr;
    return avatar ? Distance(place, avatar->node->Position().XY()) : 0;
}
