// Distances in menus, in interface units.
#pragma once

namespace ConfigData {
inline constexpr int scrollContentPaddingLeft = 40, scrollContentPaddingRight = 40,
                     scrollContentPlanetPaddingLeft = 200, scrollContentPlanetPaddingRight = 0;
inline constexpr float socialOfficialVideosTitleLeftOffset = 42.5f, socialFeaturedVideosTitleLeftOffset = 42.5f,
                       socialOfficialVideosScrollLeftOffset = 82.5f, socialFeaturedVideosScrollLeftOffset = 82.5f,
                       socialOfficialVideosTitleRightOffset = 48.5f, socialFeaturedVideosTitleRightOffset = 48.5f,
                       socialOfficialVideosScrollRightOffset = 28.55f, socialFeaturedVideosScrollRightOffset = 28.5f,
                       tradeLeftAnchoredPositionX = 20, tradeRightAnchoredPositionX = -20,
                       mainMenuShopBackButtonAnchoredPositionX = 170,
                       selectItemFromInventoryBackButtonAnchoredPositionX = 0;
}  // namespace ConfigData
