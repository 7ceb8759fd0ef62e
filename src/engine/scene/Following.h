// Smooth following that takes into account how far the target has moved since the last step. `step` is the time since
// then, divided by the smoothing time.
#pragma once
#include <cmath>

#include "base/Vectors.h"

inline Vector2 SuperSmoothLerp(Vector2 follower, Vector2 targetBefore, Vector2 target, float step) {
    if (step <= 0) return follower;
    const Vector2 lag = (target - targetBefore) / step;
    return target - lag + (follower - targetBefore + lag) * std::exp(-step);
}
