// Angles in degrees: 0 points to the right, 90 up.
#pragma once
#include <numbers>

#include "base/Vectors.h"

inline Vector2 Toward(float degrees) {
    if (degrees == 0) return {1, 0};  // the most common case
    const float radians = degrees * std::numbers::pi_v<float> / 180;
    return {std::cos(radians), std::sin(radians)};
}
inline float AngleOf(Vector2 way) { return std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>; }

// `way` turned by the angle of `right`, which has a length of 1.
constexpr Vector2 Turned(Vector2 way, Vector2 right) {
    return {way.x * right.x - way.y * right.y, way.x * right.y + way.y * right.x};
}
