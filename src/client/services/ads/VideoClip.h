// Replaces the videos that advertisers send to phones: the player's avatar on its journey, for some seconds.
#pragma once
#include <functional>

enum class VideoResult { Failed, Skipped, Finished };

namespace VideoClip {
void Play(std::function<void(VideoResult)> ended);  // called once
}
