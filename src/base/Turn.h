// Angles in degrees: 0 points to the right, 90 up.
#pragma once
#include <numbers>

#include "base/Vectors.h"

inline Vector2 Toward(float degrees) {
    if (degrees == 0) return {1, 0};  // most things lie straight
    const float radians = degrees * std::numbers::pi_v<float> / 180;
    return {std::cos(radians), std::sin(radians)};
}
inline float AngleOf(Vector2 way) { return std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>; }

// `way` after the turn that takes what points to the right toward `right`.
constexpr Vector2 Turned(Vector2 way, Vector2 right) {
    return {way.x * right.x - way.y * right.y, way.x * right.y + way.y * right.x};
}
