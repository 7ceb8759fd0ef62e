#include "base/NotBuilt.h"

#include "features/moderation/Moderation.h"

#pragma GCC diagnostic ignored "-Wunused-parameter"

// clang-format off
void SliderUIForBanDuration::SetSliderForBanDuration(int, const std::string&, const std::string&, std::function<void(int)>) { NotBuilt("SliderUIForBanDuration::SetSliderForBanDuration"); }
