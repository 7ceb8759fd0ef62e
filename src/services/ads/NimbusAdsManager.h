// Rewarded videos.
#pragma once
#include <functional>
#include <optional>

#include "world/model/CollectableData.h"

class BSONObject;

enum class AdType : std::int32_t {
    MAINMENU_SHOPGEMS = 1,
    DAILYBONUS_ROLL,
    CUSTOM_EXTRA_ITEM = 6,
    AD_UNIT_GEMS,
    VAE_SLOT,
    VAE_ORDER_SLOT
};

namespace NimbusAdsManager {
inline bool isWatchingAd = false;  // the session then waits for answers without an end

void RequestAd(std::function<void()> allowed);  // asks the game's server
bool ShowRewardedAd(AdType type);               // false when there is none to show
void ShowAdErrorMessage();
}  // namespace NimbusAdsManager

// What the video that is being watched is for, and who hears the server's answer after it.
namespace CustomAdReward {
inline std::optional<CollectableData> adReward;
inline Vector2i adUnitMapPoint;
inline std::function<void(const BSONObject&)> customAdWatchedCallback, adUnitAdWatchedCallback;
}  // namespace CustomAdReward
