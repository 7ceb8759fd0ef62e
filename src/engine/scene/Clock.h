// The frame's time, the same for everything that runs in it. Tests step it by hand.
#pragma once
#include <cstdint>

namespace Clock {
inline float deltaTime = 0;          // seconds of this frame, or of this fixed step while one runs
inline float unscaledDeltaTime = 0;  // without timeScale
inline float timeScale = 1;
inline double time = 0;  // game seconds since the start
inline double unscaledTime = 0;
inline float fixedDeltaTime = 0.016666668f;  // 1/60 or 1/30 s; may change at run time
inline std::int64_t frameCount = 0;
}  // namespace Clock
