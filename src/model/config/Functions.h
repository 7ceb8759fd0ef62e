// Small helpers for sound, colours and durations. Those that need the scene are in the client.
#pragma once
#include <array>
#include <cstdint>
#include <string>

#include "base/Time.h"
#include "base/Vectors.h"

// How far a sound can be heard.
enum class Fake3DAudioDistance : std::int32_t { Short, Medium, Long, ShorterThanShort };

namespace Functions {
// --- Volume by distance, 0 to 1
float GetFake3DVolumeFactorByDistance(float distance, Fake3DAudioDistance reach);
float GetFakeLava3DVolumeFactorByDistance(float distance);
float GetFakeJetRaceSaw3DVolumeFactorByDistance(float distance);

// --- Colours that carry three shifts for the recolouring material: hue -180 to 180, the others -100 to 100
std::array<std::int32_t, 3> UintToHSLArray(std::uint32_t packed);  // 12, 10 and 10 bits

// "2d 5h" with at most `parts` units that are not zero.
std::string GetStringFromTimeSpan(TimeSpan span, std::int32_t parts);
}  // namespace Functions
