// What the shop gives for a video: gems, and some packs. Each day has so many.
#pragma once
#include <functional>
#include <string>

namespace Videos {
enum class Kind { Gems, Pack };
std::string WaitForNext(Kind kind);  // empty when there is one now
void WatchForGems(std::function<void()> ended = {});
void WatchForPack(const std::string& packId);
}  // namespace Videos
