// Rewarded videos: the game's server allows one, the player watches it, and the caller is told once how it ended.
//     NimbusAdsManager::Watch(AdType::AD_UNIT_GEMS, [p] { OutgoingMessages::AdWatchedFromAdUnit(p); }, BackInWorld);
#pragma once
#include <cstdint>
#include <functional>

// What a video is for.
enum class AdType : std::int32_t {
    NONE,
    MAINMENU_SHOPGEMS,
    DAILYBONUS_ROLL,
    CLOTHES_EXTRAPACK,
    FREE_ITEMPACK,
    EVENT_EXTRA_ITEM,
    CUSTOM_EXTRA_ITEM,
    AD_UNIT_GEMS,
    VAE_SLOT,
    VAE_ORDER_SLOT
};

namespace NimbusAdsManager {
inline bool isWatchingAd = false;  // then the session waits for answers without a time limit

// `watched` asks the server for the reward. `missed` is called if the video was left early, or isn't available.
void Watch(AdType type, std::function<void()> watched, std::function<void()> missed = {});
void ShowAdErrorMessage();
}  // namespace NimbusAdsManager
