// Rewarded videos.
#pragma once

namespace NimbusAdsManager {
inline bool isWatchingAd = false;  // the session then waits for answers without an end
}
