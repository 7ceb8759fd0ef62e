// The physical screen: what has to be larger on a small one to be seen and hit, and how much room a notch takes.
#pragma once
#include <cstdint>

namespace DisplayMetricsUtil {
enum class UIElement : std::uint8_t { PlanetButton, EnterWorldGroup, EnterWorldButton };
float GetScale(UIElement element);  // larger on small screens

float NotchWidth();  // the pixels to keep clear at the left and at the right edge
}  // namespace DisplayMetricsUtil
