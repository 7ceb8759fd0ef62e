// Operations that are declared and called, and not built yet. Whoever builds one takes its line away.
#include "base/NotBuilt.h"

#include "services/ads/NimbusAdsManager.h"

// clang-format off
void NimbusAdsManager::RequestAd(std::function<void()>) { NotBuilt("NimbusAdsManager::RequestAd"); }
void NimbusAdsManager::ShowAdErrorMessage() { NotBuilt("NimbusAdsManager::ShowAdErrorMessage"); }
bool NimbusAdsManager::ShowRewardedAd(AdType) { NotBuilt("NimbusAdsManager::ShowRewardedAd"); return {}; }
