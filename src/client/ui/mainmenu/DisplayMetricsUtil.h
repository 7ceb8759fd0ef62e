// The screen as a thing in the player's hands: how large it is, and what has to grow to be seen and hit on it.
#pragma once
#include <cstdint>

namespace DisplayMetricsUtil {
enum class UIElement : std::uint8_t { PlanetButton, EnterWorldGroup, EnterWorldButton };
float GetScale(UIElement element);  // larger on small screens

float NotchWidth();  // the pixels to keep clear at the left and at the right edge
}  // namespace DisplayMetricsUtil
