// Helpers for all stages of the fixed step.
#pragma once
#include <algorithm>
#include <cmath>

#include "model/config/Device.h"
#include "model/transport/SessionState.h"
#include "model/world/World.h"

inline constexpr float cooldownToForceQuitJumpWhenHeaded = 0.12f;  // how long a jump pushes against a ceiling

// Some numbers are tuned separately for 30 and 60 steps a second, so that both feel the same.
template <class T>
const T& AtFrameRate(const T& at30, const T& at60) {
    return ConfigData::fpsSetting == FPSSetting::FPS60 ? at60 : at30;
}
inline GravityMode WorldGravity() {
    return SessionState::world ? SessionState::world->gravityMode : GravityMode::Normal;
}
// The speed that carries something up to a height against `gravity`, which is negative.
inline float SpeedToHeight(float height, float gravity) { return std::sqrt(std::max(2 * height * -gravity, 0.0f)); }
