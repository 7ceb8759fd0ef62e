#pragma once
#include "base/Vectors.h"
#include "model/world/WorldEnums.h"

// The step to the next tile; zero without a direction.
constexpr Vector2i StepTo(BlockDirection direction) {
    switch (direction) {
        case BlockDirection::Up: return {0, 1};
        case BlockDirection::Right: return {1, 0};
        case BlockDirection::Down: return {0, -1};
        case BlockDirection::Left: return {-1, 0};
        default: return {};
    }
}
