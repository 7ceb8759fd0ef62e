// What the shop gives for watching a video: gems, and some packs. The number of videos per day is limited.
#pragma once
#include <functional>
#include <string>

namespace Videos {
enum class Kind { Gems, Pack };
std::string WaitForNext(Kind kind);  // empty if there is one now
void WatchForGems(std::function<void()> ended = {});
void WatchForPack(const std::string& packId);
}  // namespace Videos
