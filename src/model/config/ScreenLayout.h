// Distances in menus, in interface units.
#pragma once

namespace ConfigData {
inline constexpr int scrollContentPaddingLeft = 40, scrollContentPaddingRight = 40,
                     scrollContentPlanetPaddingLeft = 380, scrollContentPlanetPaddingRight = 0;
}  // namespace ConfigData
