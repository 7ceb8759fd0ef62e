// Where traps strike, and how far that is from who hears it.
#pragma once
#include "net/client/ControllerHelper.h"
#include "player/avatar/Player.h"
#include "world/controller/WorldController.h"
#include "world/model/WorldEnums.h"

inline Vector2 StepTo(BlockDirection direction) {
    switch (direction) {
        case BlockDirection::Up: return {0, 1};
        case BlockDirection::Right: return {1, 0};
        case BlockDirection::Down: return {0, -1};
        case BlockDirection::Left: return {-1, 0};
        default: return {};
    }
}

inline float DistanceToAvatar(Vector2 place) {
    const WorldController* controller = ControllerHelper::worldController;
    const Player* avatar = controller ? controller->player : nullptr;
    return avatar ? Distance(place, avatar->node->Position().XY()) : 0;
}
