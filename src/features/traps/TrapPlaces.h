// How far a trap is from who hears it.
#pragma once
#include "net/client/ControllerHelper.h"
#include "player/avatar/Player.h"
#include "world/controller/WorldController.h"

inline float DistanceToAvatar(Vector2 place) {
    const WorldController* controller = ControllerHelper::worldController;
    const Player* avatar = controller ? controller->player : nullptr;
    return avatar ? Distance(place, avatar->node->Position().XY()) : 0;
}
